import known from "./texts.json";

export type TextName = keyof typeof known;

const storageKey = "web-texts";

/** The texts that the last session sent, so that a page without a session speaks the same language. */
let texts: Partial<Record<TextName, string>> = JSON.parse(localStorage.getItem(storageKey) ?? "{}");

export function setTexts(received: Partial<Record<TextName, string>>): void {
  texts = received;
  localStorage.setItem(storageKey, JSON.stringify(received));
}

export function text(name: TextName): string {
  return texts[name] ?? known[name][navigator.language.startsWith("ro") ? "ro" : "en"];
}
