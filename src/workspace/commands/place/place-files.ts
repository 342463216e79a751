import { errorText } from "../../../base/error-text.ts";
import { fileExtension } from "../../../base/file-names.ts";
import { newID } from "../../../base/id.ts";
import { openableEndings, phoneEndings, rawEndings } from "../../../bridge/file-endings.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import type { PlacedAsset } from "../../../canvas/editor/requests.ts";
import { artboardAt, artboardRect } from "../../../design/geometry.ts";
import { withBroughtSymbolsApart } from "../../../design/live/brought-symbols.ts";
import { bringBelongings } from "../../../design/operations/belongings.ts";
import { insertLayers } from "../../../design/operations/layers.ts";
import { scaleLayers } from "../../../design/operations/transform.ts";
import {
  acceptedPictureLabel,
  isAcceptedPicture,
  pictureSizeLimits,
  pictureTooLargeMessage,
  pictureTypesByExtension,
  withPictureMimeType,
} from "../../../design/picture-intake.ts";
import { placedBox } from "../../../design/placed-box.ts";
import type { Artboard, Design, Point } from "../../../design/records/index.ts";
import { importAnyFile, importAsPicture } from "../../../formats/design-files.ts";
import type { ImportResult } from "../../../formats/import-result.ts";
import { centreImportedDesign } from "../../../formats/place-design.ts";
import { notifyWhile } from "../../../kit/index.ts";
import { readUploads } from "../../../library/uploads/uploads.ts";
import { saveLocalVembleAsset } from "../../../store/local-store.ts";
import { pictures } from "../../../store/pictures.ts";
import type { Workspace } from "../../workspace.ts";
import { layInto } from "../late.ts";
import { selectionOf, selectLayers } from "../selection.ts";
import { placePictures } from "./place-picture.ts";

/** Whatever can become layers: pictures as they are, designs as groups. */
export async function placeFiles(
  workspace: Workspace,
  given: readonly File[],
  point: Point | null = null,
): Promise<void> {
  const files = given.map(withPictureMimeType);
  const photos = files.filter((file) => isCameraPhoto(file) || (isAcceptedPicture(file) && !isDrawing(file)));
  const designs = files.filter((file) => !photos.includes(file) && isDesign(file));
  if (!photos.length && !designs.length) {
    workspace.editor.notify(`Drop ${acceptedPictureLabel} pictures, or designs, to add them.`);
    return;
  }
  if (photos.length) await addUploads(workspace, photos, point);
  for (const file of designs) await placeDesign(workspace, file, point);
}

/** Of a phone, or camera RAW: no browser knows their types. */
const isCameraPhoto = ({ name }: File): boolean =>
  [...rawEndings, ...phoneEndings].includes(fileExtension(name));

/** Drawings lie where a picture would and are as large as one, but they come as layers. */
const isDrawing = ({ name }: File): boolean => ["svg", "pdf", "ai"].includes(fileExtension(name));

const isDesign = (file: File): boolean => {
  const ending = fileExtension(file.name);
  const isPicture = Object.hasOwn(pictureTypesByExtension, ending);
  return isDrawing(file) || (openableEndings.includes(ending) && !isPicture);
};

/** Pixels between several pictures that were dropped at one point */
const cascade = 30;

/** Puts pictures into the design and among the user's uploads. All are read before the first is placed. */
export async function addUploads(
  workspace: Workspace,
  files: readonly File[],
  point: Point | null = null,
): Promise<void> {
  const { editor } = workspace;
  try {
    const taken = files.map(checked).map(readUpload);
    // Every one must be readable, whichever fails first.
    const uploads = await Promise.all(taken);
    const placings = uploads.map(({ asset }, index) => ({
      asset,
      options: point ? { at: { x: point.x + cascade * index, y: point.y + cascade * index } } : {},
    }));
    if (!(await placePictures(workspace, placings))) return;
    for (const warning of uploads.flatMap(({ warnings }) => warnings)) editor.notify(warning);
    for (const [index, { asset }] of uploads.entries()) await keepUpload(asset, files[index]);
    await readUploads();
  } catch (error) {
    editor.notify(errorText(error, "Those pictures couldn't be added."));
  }
}

function checked(file: File): File {
  if (!isAcceptedPicture(file) && !isCameraPhoto(file))
    throw new Error(`Use ${acceptedPictureLabel} pictures.`);
  const limit = pictureSizeLimits.picture;
  if (file.size > limit) throw new Error(pictureTooLargeMessage(file.name, limit));
  return file;
}

async function readUpload(
  file: File,
): Promise<{ readonly asset: PlacedAsset; readonly warnings: readonly string[] }> {
  const { doc, warnings } = await notifyWhile(`Placing ${file.name}…`, importAsPicture(file.name, file));
  const [picture] = Object.values(doc.assets);
  const id = `upload:${newID()}`;
  const assetType = withPictureMimeType(file).type === "image/svg+xml" ? "svg" : "image";
  return {
    asset: { ...picture!, id, metadata: { ...picture!.metadata, assetID: id, assetType } },
    warnings: worthTelling(warnings),
  };
}

/** For the library. A full disk must not keep the picture out of the design. */
async function keepUpload({ id, src }: PlacedAsset, { name }: File): Promise<void> {
  const createdAt = new Date().toISOString();
  try {
    const { size, type: mime } = await pictures.blob(src);
    await saveLocalVembleAsset({ id, name, src, mime, size, createdAt });
  } catch (error) {
    console.warn("The upload isn't in the library:", error);
  }
}

/** That a file was opened is seen. */
const worthTelling = (warnings: readonly string[]): readonly string[] =>
  warnings.filter((warning) => !/^(?:Imported|Opened)/.test(warning));

async function placeDesign(workspace: Workspace, file: File, at: Point | null): Promise<void> {
  const { notify } = workspace.editor;
  try {
    const opened = await notifyWhile(
      `Placing ${file.name}…`,
      importAnyFile(file.name, file, { firstPage: true }),
    );
    const isPlaced = await layInto(workspace, (editor) => layDesign(editor, opened, isDrawing(file), at));
    if (isPlaced) notify([`Placed “${opened.title}”.`, ...worthTelling(opened.warnings)].join(" "));
  } catch (error) {
    notify(errorText(error, `${file.name} couldn't be placed.`));
  }
}

function layDesign(editor: Editor, opened: ImportResult, asPicture: boolean, at: Point | null): void {
  const { doc, board: active } = selectionOf(editor);
  const board = (at && asPicture && artboardAt(doc.artboards, at)) || active;
  const placed = centreImportedDesign(opened, board);
  const { doc: complete, layers } = bringBelongings(doc, placed.layers, placed);
  const top = layers.find(({ parent }) => !parent) ?? layers[0];
  const laid = withBroughtSymbolsApart(doc, insertLayers(complete, board.id, layers));
  const [page] = opened.doc.artboards;
  editor.commit(asPicture && top ? sizedAsPicture(laid, board, top.id, page, at) : laid);
  if (top) selectLayers(editor, board.id, [top.id]);
}

/** From its own size in the artboard's middle to the box that a picture of that size gets */
function sizedAsPicture(
  design: Design,
  board: Artboard,
  id: string,
  { width, height }: Artboard,
  at: Point | null,
): Design {
  const page = artboardRect(board);
  const from = {
    x: page.x + (page.w - width) / 2,
    y: page.y + (page.h - height) / 2,
    w: width,
    h: height,
  };
  const box = placedBox(board, { w: width, h: height }, at ? { at } : {});
  const to = {
    x: page.x + (box.x / 100) * page.w,
    y: page.y + (box.y / 100) * page.h,
    w: (box.w / 100) * page.w,
    h: (box.h / 100) * page.h,
  };
  const layers = design.artboards.find((one) => one.id === board.id)?.layers ?? [];
  return scaleLayers(design, board.id, [id], from, to, layers);
}
