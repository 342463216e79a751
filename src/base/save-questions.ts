/** Questions on the way to a file that the user hasn't answered yet */
let questions = 0;

/** Whoever still chooses a name is held up by no disk. */
export const isAskingToSave = (): boolean => questions > 0;

export async function answered<Answer>(question: Promise<Answer>): Promise<Answer> {
  questions++;
  try {
    return await question;
  } finally {
    questions--;
  }
}
