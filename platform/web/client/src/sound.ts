import type { TextName } from "./texts";

const sounds = new Map<string, Promise<string>>();

/** Plays what lies at the address, loaded once. `silent` is told why nothing is heard. */
export async function playSound(address: string, silent: (why: TextName) => void): Promise<void> {
  if (!sounds.has(address))
    sounds.set(
      address,
      fetch(address)
        .then((answer) => {
          if (!answer.ok) throw new Error(answer.statusText); // its session has ended
          return answer.blob();
        })
        .then((content) => URL.createObjectURL(content)),
    );
  try {
    await new Audio(await sounds.get(address)).play();
  } catch (error) {
    const { name } = error as DOMException;
    if (name === "NotAllowedError") silent("soundBlocked");
    else if (name === "NotSupportedError") silent("soundDamaged");
    else sounds.delete(address); // it is fetched again
  }
}
