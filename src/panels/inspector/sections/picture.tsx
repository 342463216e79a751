import { useRef } from "react";
import { selectedLayers, singleLayer } from "../../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../../canvas/editor/use-editor.ts";
import { licenceFor } from "../../../design/licences.ts";
import { Button, FileInput, Icon, SegmentedControl, Slider } from "../../../kit/index.ts";
import { type InspectorSection, isPicture } from "../section.ts";
import { useLayers } from "../use-layers.ts";

export const pictureSection: InspectorSection = {
  id: "picture",
  title: "Picture",
  shows: ({ single }) => single?.kind === "image" && !single.paint,
  Body: Picture,
};

const fits = [
  { value: "cover", label: "Fill frame" },
  { value: "contain", label: "Show all" },
] as const;

const usual = { fit: "cover", crop: undefined, radius: 0 } as const;

function Picture() {
  const editor = useEditor();
  const { values, set, field, gesture } = useLayers(isPicture, usual);
  const crop = () => {
    editor.setTool("select");
    editor.setCropID(selectedLayers(editor.state.get())[0]?.id ?? null);
  };
  return (
    <>
      <LicenceNote />
      <div className="vm3-chips">
        {editor.requests.replacePicture && <Replace />}
        <Button kind="quiet" icon="crop" onClick={crop}>
          Crop
        </Button>
        <Button kind="quiet" onClick={() => set({ x: 0, y: 0, w: 100, h: 100 })}>
          Fill artboard
        </Button>
      </div>
      <SegmentedControl
        label="Fit"
        value={values.fit === "contain" ? "contain" : "cover"}
        options={fits}
        onChange={(fit) => set({ fit })}
      />
      <div className="vm3-two">
        <Slider
          label="Zoom"
          title="Zoom in frame"
          min={100}
          max={400}
          value={Math.round((values.crop?.zoom ?? 1) * 100)}
          format={(value) => `${value}%`}
          onChange={(value) =>
            set((layer) => ({
              crop: { x: layer.crop?.x ?? 50, y: layer.crop?.y ?? 50, zoom: value / 100 },
            }))
          }
          {...gesture}
        />
        <Slider label="Corners" min={0} max={100} {...field("radius")} />
      </div>
    </>
  );
}

function Replace() {
  const editor = useEditor();
  const chooser = useRef<HTMLInputElement>(null);
  return (
    <>
      <Button kind="quiet" icon="image" onClick={() => chooser.current!.click()}>
        Replace
      </Button>
      <FileInput
        ref={chooser}
        hidden
        accept="image/png,image/jpeg,image/webp,image/svg+xml"
        onFiles={([file]) => editor.requests.replacePicture?.(file)}
      />
    </>
  );
}

function LicenceNote() {
  const licence = useEditorState((state) => {
    const layer = singleLayer(state);
    return layer?.licenceLocked ? licenceFor(state.doc.assets[layer.assetID ?? ""]?.metadata?.licence) : null;
  });
  if (!licence) return null;
  return (
    <p className="vm3-hint">
      <Icon name="lock" size={12} />
      {` ${licence.name}: the artist asked for this to be used as-is, so colour and editing tools are off. You can still move, resize and crop it.`}
    </p>
  );
}
