import { errorText } from "../../../../base/error-text.ts";
import { degrees } from "../../../../base/maths.ts";
import { desktop } from "../../../../bridge/desktop.ts";
import { libraryFileURL } from "../../../../bridge/scene-files.ts";
import { notify } from "../../../../kit/index.ts";
import { add, type Vector, vec3 } from "../../../model/mesh/vectors.ts";
import { addSceneObjects } from "../../../model/operations/add.ts";
import { updateSceneObject } from "../../../model/operations/items.ts";
import { touchScene } from "../../../model/operations/touch.ts";
import {
  type ImportedAsset,
  identityTransform,
  importedAssetRecord,
  newSceneObject,
  pictureCardRecord,
} from "../../../model/records/index.ts";
import type { EditorContext } from "../context.ts";
import { rounded } from "../stage/landing.ts";

interface ImportWishes {
  /** The card that gets the first picture */
  readonly card?: string;
  readonly place?: Vector;
}

/** Chosen pictures stand in the scene as flat cards, or the first one takes the place of a card's picture. */
export const importPictures = (editor: EditorContext, wishes: ImportWishes): Promise<void> =>
  takePictures(editor, wishes).catch((error) =>
    notify(errorText(error, "The picture couldn't be added."), "error"),
  );

async function takePictures(editor: EditorContext, { card, place = vec3() }: ImportWishes): Promise<void> {
  const files = (await desktop().brontivo?.importImage()) ?? [];
  if (!files.length) return;
  const assets = await Promise.all(files.map(assetOf));
  await editor.untilFree();
  const withAssets = (scene: typeof editor.history.doc) =>
    touchScene({ ...scene, importedAssets: [...scene.importedAssets, ...assets] });
  if (card) {
    const imageID = assets[0]!.id;
    editor.change(
      (scene) =>
        updateSceneObject(withAssets(scene), card, (object) =>
          object.card ? { ...object, card: { ...object.card, imageID } } : object,
        ),
      "Choose picture",
    );
    return;
  }
  const yaw = Math.round(degrees(editor.viewport.get()?.orbit.yaw ?? 0)) % 360;
  const cards = assets.map(({ id, name }, index) =>
    newSceneObject(name, "bv.card", "imported", {
      card: pictureCardRecord.make({ imageID: id }),
      transform: {
        ...identityTransform(),
        position: rounded(add(place, vec3(0.4 * index))),
        rotation: vec3(0, yaw, 0),
      },
    }),
  );
  editor.change((scene) => addSceneObjects(withAssets(scene), cards), "Add picture");
  editor.select(cards.map(({ id }) => ({ kind: "object", id })));
}

async function assetOf({ fileName, name }: { fileName: string; name: string }): Promise<ImportedAsset> {
  const picture = new Image();
  picture.src = libraryFileURL(`Assets/${fileName}`);
  // One that can't be shown is recorded without a size.
  await picture.decode().catch(() => undefined);
  const { naturalWidth, naturalHeight } = picture;
  return importedAssetRecord.make({ name, fileName, pixelWidth: naturalWidth, pixelHeight: naturalHeight });
}
