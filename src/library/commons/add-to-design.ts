import type { Editor } from "../../canvas/editor/editor.ts";
import { normalizeBrushPreset } from "../../design/brushes/normalize-brush.ts";
import type { BrushPreset } from "../../design/records/index.ts";
import { takeInPicture } from "../../formats/picture/import-picture.ts";
import { takeInForeignData, takeInForeignDesign } from "../../formats/vemble/foreign-data.ts";
import { plimsaApi } from "../../service/api/plimsa-api.ts";
import type { CommonsItem } from "../../service/api/records.ts";
import { saveMyBrush } from "../../store/brush-library.ts";

/** Art goes onto the page, a brush to the user's own, a template into a tab of its own. */
export async function addCommonsItem(editor: Editor, item: CommonsItem): Promise<void> {
  if (item.licence === "showcase" && !item.mine)
    return editor.notify("The artist shared this to admire, not to use.");
  const file = await plimsaApi.vembleCommonsFile(item.id);
  if (item.kind === "brush")
    await addBrush(editor, item, await readJson(file, "That brush couldn't be read."));
  else if (item.kind === "template")
    await openTemplate(editor, item, await readJson(file, "That template couldn't be read."));
  else await placeArt(editor, item, file);
}

async function readJson(file: Blob, failure: string): Promise<unknown> {
  try {
    return JSON.parse(await file.text());
  } catch {
    throw new Error(failure);
  }
}

async function placeArt(editor: Editor, item: CommonsItem, file: Blob): Promise<void> {
  const { id: assetID, title: name, creator, licence } = item;
  const { source: src, width, height } = await takeInPicture(name, file);
  const metadata = {
    provider: "commons",
    ...{ assetID, name, creator: creator.displayName, creatorHandle: creator.handle, licence, width, height },
    assetType: file.type === "image/svg+xml" ? "svg" : "image",
  } as const;
  const locked = licence === "noderivs" && !item.mine;
  editor.requests.placeAsset?.({ id: `commons:${assetID}`, src, metadata }, { locked });
}

async function addBrush(editor: Editor, item: CommonsItem, content: unknown): Promise<void> {
  const { id: commonsID, title, creator, licence, mine } = item;
  const own = normalizeBrushPreset(await takeInForeignData(content), `commons_${commonsID}`);
  if (!own) throw new Error("That brush couldn't be read.");
  const credit = { commonsID, title, name: creator.displayName, handle: creator.handle, licence };
  const preset: BrushPreset = {
    ...own,
    name: title,
    ...(!mine && { credit, ...(licence === "noderivs" && { locked: true }) }),
  };
  await saveMyBrush(preset);
  editor.setTool("brush");
  editor.setOption("brushID", preset.id);
  editor.patch({ panel: "design" });
  editor.notify(`“${title}” is in My brushes and on your Brush tool.`);
}

async function openTemplate(editor: Editor, item: CommonsItem, content: unknown): Promise<void> {
  const { title, creator, licence } = item;
  const handle = creator.handle || "the Commons";
  editor.requests.openDesign?.(await takeInForeignDesign(content), `${title} (from @${handle})`);
  const credit = licence === "free" ? "" : " Credit them when you share it.";
  editor.notify(`Opened “${title}” — a template by @${handle}.${credit}`);
}
