/** A project file that can't be read or written; the message is for the user and shown unchanged. */
export class VembleProjectFileError extends Error {
  override name = "VembleProjectFileError";
}

export function refuse(message: string): never {
  throw new VembleProjectFileError(message);
}
