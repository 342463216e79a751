import { useMemo } from "react";
import { counted } from "../../base/counted.ts";
import { patchRecord } from "../../base/patch-record.ts";
import { keysText } from "../../base/platform.ts";
import type { Editor, EditorState } from "../../canvas/editor/editor.ts";
import { activeBoard, selectedLayers, singleLayer } from "../../canvas/editor/selectors.ts";
import { asIsNotice } from "../../canvas/editor/unlocked.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { layerRectPx } from "../../design/geometry.ts";
import { updateLayers } from "../../design/operations/layers.ts";
import type { Adjustments, Filter } from "../../design/records/index.ts";
import { Button, Icon, leadToSection } from "../../kit/index.ts";
import type { PhotoEdits } from "../../photo/edits/photo-edits.ts";
import { copiedPhotoEdits } from "../../photo/presets/photo-presets.ts";
import { imageDrawRect, layerPictureSource } from "../../render/artboard/layer-picture.ts";
import { pictureSize } from "../../render/canvas.ts";
import { type Steps, useSteps } from "../inspector/steps.ts";
import { BackgroundSection } from "./background.tsx";
import { PhotoStudio } from "./photo-studio.tsx";
import type { StudioHost, StudioPhoto } from "./studio-photo.ts";

/** The darkroom of the photo workspace: everything for the selected picture */
export function PhotoPanel() {
  const [id, isAsIs] = useEditorState((state) => {
    const layer = singleLayer(state);
    return layer?.kind === "image" ? [layer.id, layer.licenceLocked === true] : [null, false];
  });
  if (id && !isAsIs) return <SelectedPhoto key={id} />;
  return (
    <div className="vm3-no-photo">
      <Icon name="persona-photo" size={28} />
      {isAsIs ? <p>{asIsNotice}</p> : <NothingPicked />}
    </div>
  );
}

function NothingPicked() {
  const editor = useEditor();
  const count = useEditorState((state) => pickedPhotos(state).length);
  const copied = count > 1 ? copiedPhotoEdits() : null;
  return (
    <>
      <b>Pick a photo to edit</b>
      <p>
        {`Select a picture on the canvas, or open one with ${keysText("⌘O")}. Hold \\ to compare with the original.`}
      </p>
      {copied && (
        <Button icon="paste" onClick={() => pasteEdits(editor, copied)}>
          {`Paste edits onto ${count} photos`}
        </Button>
      )}
    </>
  );
}

function SelectedPhoto() {
  const editor = useEditor();
  const steps = useSteps();
  const host = useMemo(() => createHost(editor, steps), [editor, steps]);
  const [adjustments, filters, picture, width, activeLocal] = useEditorState((state) => {
    const { adjustments, filters, picture, width, activeLocal } = selectedPhoto(editor, state);
    return [adjustments, filters, picture, width, activeLocal] as const;
  });
  return (
    <PhotoStudio photo={{ ...editsOf({ adjustments, filters }), picture, width, activeLocal }} host={host}>
      <BackgroundSection />
    </PhotoStudio>
  );
}

function selectedPhoto(editor: Editor, state: EditorState): StudioPhoto {
  const layer = singleLayer(state);
  const { activeLocal } = state;
  if (!layer) return { picture: null, width: 1, activeLocal };
  const picture = layer.smart ? null : editor.images.get(layerPictureSource(layer, state.doc));
  const { w, h } = layerRectPx(activeBoard(state), layer);
  const width = picture ? imageDrawRect(pictureSize(picture), w, h, layer).w : w;
  return { ...layer, picture, width, activeLocal };
}

const hints = {
  linear: "Drag from where it's strongest to where it fades.",
  radial: "Drag from the centre outwards.",
  brush: "Paint where the adjustment should go.",
} as const;

function createHost(editor: Editor, steps: Steps): StudioHost {
  return {
    gesture: steps.gesture,
    edit: (change) => {
      const { boardID, ids } = editor.state.get().sel;
      steps.change((doc) =>
        updateLayers(doc, boardID, ids, (layer) => {
          const { adjustments, filters } = change(editsOf(layer));
          return { adjustments, filters };
        }),
      );
    },
    layer: () => singleLayer(editor.state.get()),
    paste: (edits) => pasteEdits(editor, edits),
    chooseLocal: (local) => {
      editor.patch({ activeLocal: local?.id ?? null });
      if (!local || local.kind === "sky") return;
      editor.patch({ localKind: local.kind });
      editor.setTool("local");
    },
    startLocal: (localKind) => {
      editor.patch({ localKind, activeLocal: null });
      editor.setTool("local");
      editor.notify(hints[localKind]);
    },
    showOriginal: (on) => {
      const layer = singleLayer(editor.state.get());
      const bare = { adjustments: undefined, filters: undefined, retouch: undefined };
      if (layer) editor.preview(layer.id, on ? bare : null);
    },
    openCurves: () => {
      leadToSection("adjust", "photo-curves", "photo-mixer");
      editor.patch({ panel: "design" });
    },
  };
}

interface Edited {
  readonly adjustments?: Adjustments | undefined;
  readonly filters?: readonly Filter[] | undefined;
}

const editsOf = ({ adjustments, filters }: Edited): PhotoEdits =>
  patchRecord<PhotoEdits>({}, { adjustments, filters });

const pickedPhotos = (state: EditorState) => selectedLayers(state).filter(({ kind }) => kind === "image");

/** In place of the edits of all selected photos, which keep their frames */
function pasteEdits(editor: Editor, { adjustments, filters }: PhotoEdits): void {
  const state = editor.state.get();
  const picked = pickedPhotos(state);
  const photos = picked.filter(({ licenceLocked }) => !licenceLocked);
  if (photos.length < picked.length) editor.notify(asIsNotice);
  if (!photos.length) return;
  const ids = photos.map(({ id }) => id);
  editor.commit(updateLayers(state.doc, activeBoard(state).id, ids, { adjustments, filters }));
  editor.notify(`Edits pasted onto ${counted(photos.length, "photo")}.`);
}
