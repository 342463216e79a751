/** What the system's clipboard holds, as far as the studio can use it. */
export interface ClipboardContent {
  readonly types: readonly string[];
  readonly text: string;
  readonly pictures: readonly File[];
  /** Which of our own copies it comes from, when that one said so */
  readonly mark: string;
}

/** Tells our copies from what other programs have put there since */
const markType = "application/x-vemble-copy";
const writtenMarkType = `web ${markType}`;

/** Reads at once: the event's data is gone after it. */
export function contentOfEvent({ clipboardData }: ClipboardEvent): ClipboardContent {
  return {
    types: clipboardData?.types ?? [],
    text: clipboardData?.getData("text/plain") ?? "",
    pictures: [...(clipboardData?.files ?? [])].filter(({ type }) => type.startsWith("image/")),
    mark: clipboardData?.getData(markType) ?? "",
  };
}

/** Inside the copy event, so that even a paste that follows at once finds it */
export function writeInEvent(event: ClipboardEvent, mark: string, text: string): void {
  event.preventDefault();
  event.clipboardData?.setData(markType, mark);
  event.clipboardData?.setData("text/plain", text);
}

/** The same for a paste that no event tells of; empty where the system refuses. */
export async function readClipboard(): Promise<ClipboardContent> {
  const items = await navigator.clipboard.read().catch(() => []);
  const read = async (type: string) => {
    const item = items.find(({ types }) => types.includes(type));
    return item ? item.getType(type) : null;
  };
  const picture = await read("image/png");
  return {
    types: items.flatMap(({ types }) => types),
    text: (await (await read("text/plain"))?.text()) ?? "",
    pictures: picture ? [new File([picture], "image.png", { type: "image/png" })] : [],
    mark: (await (await read(writtenMarkType))?.text()) ?? "",
  };
}

/**
 * Text and picture in one go, once they are ready. What can't be written, because the system refuses or the window lost
 * the focus, is not: the studio still knows what was copied.
 */
export async function writeClipboard(
  mark: string,
  { text, picture }: { readonly text?: Promise<string>; readonly picture: Promise<Blob> },
): Promise<void> {
  const blob = (content: string, type: string) => new Blob([content], { type });
  try {
    await navigator.clipboard.write([
      new ClipboardItem({
        "image/png": picture,
        ...(text && { "text/plain": text.then((words) => blob(words, "text/plain")) }),
        [writtenMarkType]: blob(mark, markType),
      }),
    ]);
  } catch (error) {
    console.warn("The clipboard wasn't written:", error);
  }
}
