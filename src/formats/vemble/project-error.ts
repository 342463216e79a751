/** A project file that can't be read or written; the message is for the user and shown unchanged. */
export class VembleProjectFileError extends Error {
  override name = "VembleProjectFileError";
}

/** A picture that only can't be had right now: the older file may still hold it. */
export class UnreadablePicture extends VembleProjectFileError {
  override message =
    "A picture of this design can't be read just now, so nothing was saved. Please try again.";
}

export function refuse(message: string): never {
  throw new VembleProjectFileError(message);
}
