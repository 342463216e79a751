/** A network disk or a stick that was taken out while it was in use */
const gone = (name: string) => `The disk with “${name}” doesn't answer. Save it somewhere else.`;

const sentences: Readonly<Record<string, (name: string) => string>> = {
  ENOSPC: (name) => `The disk is full, so “${name}” wasn't saved. Free some space and save again.`,
  EDQUOT: (name) => `Your space on this disk is used up, so “${name}” wasn't saved.`,
  EFBIG: (name) => `“${name}” is larger than a file may be on this disk. Save it on another one.`,
  EROFS: (name) => `“${name}” is on a disk that can only be read. Save it somewhere else.`,
  EACCES: (name) =>
    `You aren't allowed to change “${name}”. Save it under another name or in another folder.`,
  EPERM: (name) => `You aren't allowed to change “${name}”. Save it under another name or in another folder.`,
  EBUSY: (name) => `Another program has “${name}” open. Close it there, or save under another name.`,
  ENOENT: (name) => `The folder of “${name}” is gone. Save it somewhere else.`,
  ENOTDIR: (name) => `The folder of “${name}” is gone. Save it somewhere else.`,
  EISDIR: (name) => `“${name}” is a folder. Choose another name.`,
  ENAMETOOLONG: () => "That name is too long. Choose a shorter one.",
  EIO: (name) => `The disk failed while “${name}” was being saved. Save it somewhere else.`,
  ...{ ENODEV: gone, ENXIO: gone, ENOTCONN: gone, ESTALE: gone, ETIMEDOUT: gone, EHOSTDOWN: gone },
};

const readingSentences: typeof sentences = {
  ENOENT: (name) => `“${name}” isn't there any more.`,
  ENOTDIR: (name) => `“${name}” isn't there any more.`,
  EACCES: (name) => `You aren't allowed to read “${name}”.`,
  EPERM: (name) => `You aren't allowed to read “${name}”.`,
  EIO: (name) => `The disk failed while “${name}” was being read.`,
};

/** A failed write or reading in one sentence that says what to do; other failures stay as they are. */
export function plainError(error: unknown, name: string, reading = false): Error {
  const code = (error as NodeJS.ErrnoException | null)?.code ?? "";
  const sentence = (reading ? readingSentences : sentences)[code]?.(name);
  return sentence ? new Error(sentence, { cause: error }) : (error as Error);
}
