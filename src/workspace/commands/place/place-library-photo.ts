import { titleFromFileName } from "../../../base/file-names.ts";
import { newID } from "../../../base/id.ts";
import type { Editor } from "../../../canvas/editor/editor.ts";
import { activeArtboard } from "../../../design/document.ts";
import { createLayer } from "../../../design/layer-factory.ts";
import { insertLayers } from "../../../design/operations/layers.ts";
import { scaleLengths } from "../../../design/operations/style-scale.ts";
import type { Layer } from "../../../design/records/index.ts";
import { type PictureSource, takeInPicture } from "../../../formats/picture/import-picture.ts";
import { isCropped } from "../../../photo/edits/crop.ts";
import { openLibraryPhoto } from "../../../photo/edits/photo-design.ts";
import type { PhotoRecord } from "../../../photo/library/photo-record.ts";
import { renderArtboard } from "../../../render/artboard/render-artboard.ts";
import { ImageCache } from "../../../render/image-cache.ts";
import { expandLook } from "../../../render/photo/looks.ts";
import { encodePicture } from "../../../store/encode-picture.ts";
import { picturesIn } from "../../../store/picture-references.ts";
import { pictures } from "../../../store/pictures.ts";
import type { Workspace } from "../../workspace.ts";
import { layInto } from "../late.ts";
import { selectionOf, selectLayers } from "../selection.ts";

/** Shares of the page that a photo fills at most */
const widest = 0.6;
const highest = 0.7;

type Look = Pick<Layer, "adjustments" | "filters" | "libraryID">;

interface Developed {
  readonly picture: PictureSource;
  readonly look: Look;
}

/** Lays a photo of the library into the middle of the page as it was developed and cropped. */
export async function placeLibraryPhoto(workspace: Workspace, photo: PhotoRecord): Promise<void> {
  const developed = await croppedPicture(photo);
  await layInto(workspace, (editor) => layPhoto(editor, photo, developed));
}

function layPhoto(editor: Editor, photo: PhotoRecord, { picture, look }: Developed): void {
  const { doc, board } = selectionOf(editor);
  const wide = Math.min(widest * board.width, picture.width);
  const fit = Math.min(1, (highest * board.height * picture.width) / (wide * picture.height));
  const w = ((wide * fit) / board.width) * 100;
  const h = (((wide * fit * picture.height) / picture.width) * 100) / board.height;
  const id = `photo:${newID()}`;
  const { width, height, source: src } = picture;
  const metadata = {
    provider: "library",
    assetID: photo.id,
    name: photo.name,
    assetType: "photo",
    width,
    height,
  } as const;
  const layer = createLayer("image", {
    name: titleFromFileName(photo.name),
    x: 50 - w / 2,
    y: 50 - h / 2,
    w,
    h,
    assetID: id,
    fit: "cover",
    ...look,
    // So fine that they are found again when the photo is developed on in the design.
    ...scaleLengths(look, (wide * fit) / picture.width, 5),
  });
  const withAsset = { ...doc, assets: { ...doc.assets, [id]: { id, src, metadata } } };
  editor.commit(insertLayers(withAsset, board.id, [layer]));
  selectLayers(editor, board.id, [layer.id]);
  editor.setPersona("photo");
}

/**
 * What the crop has left of the photo, with the edits beside it, so that they can still be changed. Masks and dark corners
 * belong to places of the whole photo: with them, and a crop, the developed picture itself is taken.
 */
async function croppedPicture(photo: PhotoRecord): Promise<Developed> {
  const { adjustments, filters, crop } = photo.edits ?? {};
  const { locals, vignette } = expandLook(adjustments ?? {});
  const flat = isCropped(crop) && Boolean(locals?.length || vignette);
  const doc = await openLibraryPhoto(flat || !crop ? photo : { ...photo, edits: { crop } });
  const look: Look = flat
    ? {}
    : { ...(adjustments && { adjustments }), ...(filters && { filters }), libraryID: photo.id };
  const board = activeArtboard(doc);
  if (!isCropped(crop)) {
    const [asset] = Object.values(doc.assets);
    return { picture: { source: asset!.src, width: board.width, height: board.height }, look };
  }
  const images = new ImageCache(pictures, { standIns: false });
  const canvas = await renderArtboard(doc, board, images);
  const file = await encodePicture(canvas, { photo: true });
  pictures.giveBack(picturesIn(doc));
  const ending = file.type === "image/png" ? ".png" : ".jpg";
  return { picture: await takeInPicture(photo.name.replace(/\.\w+$/, ending), file), look };
}
