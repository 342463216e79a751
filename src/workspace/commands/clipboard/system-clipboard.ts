/** What the system's clipboard holds, as far as the studio can use it. */
export interface ClipboardContent {
  readonly types: readonly string[];
  readonly text: string;
  readonly pictures: readonly File[];
  /** Which of our own copies it comes from, when that one said so */
  readonly mark: string;
  /** Layers of another window; a copy that is older than its event has them in `readCopiedLayers` alone */
  readonly layers: string;
}

/** Tells our copies from what other programs have put there since */
const markType = "application/x-vemble-copy";
const writtenMarkType = `web ${markType}`;
/** What no other program shows as text */
const layersType = "application/x-vemble-layers";
const writtenLayersType = `web ${layersType}`;

/** Reads at once: the event's data is gone after it. */
export function contentOfEvent({ clipboardData }: ClipboardEvent): ClipboardContent {
  return {
    types: clipboardData?.types ?? [],
    text: clipboardData?.getData("text/plain") ?? "",
    pictures: [...(clipboardData?.files ?? [])].filter(({ type }) => type.startsWith("image/")),
    mark: clipboardData?.getData(markType) ?? "",
    layers: clipboardData?.getData(layersType) ?? "",
  };
}

/** Inside the copy event, so that even a paste that follows at once finds it */
export function writeInEvent(event: ClipboardEvent, mark: string, text = "", layers = ""): void {
  event.preventDefault();
  event.clipboardData?.setData(markType, mark);
  event.clipboardData?.setData("text/plain", text);
  if (layers) event.clipboardData?.setData(layersType, layers);
}

/** The same for a paste that no event tells of; empty where the system refuses. */
export async function readClipboard(): Promise<ClipboardContent> {
  const { types, read } = await readItems();
  const picture = await read("image/png");
  return {
    types,
    text: (await (await read("text/plain"))?.text()) ?? "",
    pictures: picture ? [new File([picture], "image.png", { type: "image/png" })] : [],
    mark: (await (await read(writtenMarkType))?.text()) ?? "",
    layers: "",
  };
}

/** Large ones take a while: they are read only when nothing else is known of the copy. */
export async function readCopiedLayers(): Promise<string> {
  const { read } = await readItems();
  return (await (await read(writtenLayersType))?.text()) ?? "";
}

async function readItems() {
  const items = await navigator.clipboard.read().catch(() => []);
  const read = async (type: string) => {
    const item = items.find(({ types }) => types.includes(type));
    return item ? item.getType(type) : null;
  };
  return { types: items.flatMap(({ types }) => types), read };
}

interface Written {
  readonly picture: Promise<Blob>;
  readonly text?: string;
  readonly layers?: Promise<string>;
}

/**
 * Text, layers and picture in one go, once they are ready. What can't be written, because the system refuses or the window lost
 * the focus, is not: the studio still knows what was copied.
 */
export async function writeClipboard(mark: string, { text, layers, picture }: Written): Promise<void> {
  const blob = (content: string, type: string) => new Blob([content], { type });
  try {
    await navigator.clipboard.write([
      new ClipboardItem({
        "image/png": picture,
        ...(text && { "text/plain": blob(text, "text/plain") }),
        ...(layers && { [writtenLayersType]: layers.then((record) => blob(record, layersType)) }),
        [writtenMarkType]: blob(mark, markType),
      }),
    ]);
  } catch (error) {
    console.warn("The clipboard wasn't written:", error);
  }
}
