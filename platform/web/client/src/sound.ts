const sounds = new Map<string, Promise<string>>();

/** Plays what lies at the address, loaded once. */
export async function playSound(address: string, blocked: () => void): Promise<void> {
  if (!sounds.has(address))
    sounds.set(
      address,
      fetch(address)
        .then((answer) => answer.blob())
        .then((content) => URL.createObjectURL(content)),
    );
  try {
    await new Audio(await sounds.get(address)).play();
  } catch (error) {
    if ((error as DOMException).name === "NotAllowedError") blocked();
    else sounds.delete(address);
  }
}
