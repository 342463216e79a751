import { useEffect, useState } from "react";
import { keysText } from "../../base/platform.ts";
import { useLengthUnits } from "../../canvas/editor/length-units.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { type TransformEachSpec, transformEachDefaults } from "../../design/operations/transform-each.ts";
import { Button, CheckBox, Modal, NumberField, ProFooter } from "../../kit/index.ts";
import { clearSide } from "../editor-parts/clear-side.ts";
import "./transform-each.css";

interface TransformEachDialogProps {
  /** Null shows the layers as they were. */
  readonly onPreview: (spec: TransformEachSpec | null) => void;
  readonly onApply: (spec: TransformEachSpec, copy: boolean) => void;
  readonly onClose: () => void;
}

const scale = { min: 1, max: 2000, suffix: "%" };

export function TransformEachDialog({ onPreview, onApply, onClose }: TransformEachDialogProps) {
  const editor = useEditor();
  const units = useLengthUnits();
  const [side] = useState(() => clearSide(editor, editor.state.get().sel.ids));
  const [spec, setSpec] = useState(transformEachDefaults);
  const [preview, setPreview] = useState(true);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only what the user changes shows another preview
  useEffect(() => onPreview(preview ? spec : null), [spec, preview]);
  const set = (patch: Partial<TransformEachSpec>) => setSpec((old) => ({ ...old, ...patch }));
  const cancel = () => {
    onPreview(null);
    onClose();
  };
  const apply = (copy: boolean) => {
    onPreview(null);
    onApply(spec, copy);
  };
  const number = (key: "sx" | "sy" | "dx" | "dy", label: string, caption: string, limits: object) => (
    <NumberField
      label={label}
      caption={caption}
      value={spec[key]}
      onChange={(value) => set({ [key]: value })}
      {...limits}
    />
  );
  return (
    <Modal
      title="Transform each"
      eyebrow="Object › Transform"
      onClose={cancel}
      className={`vm3-transform-each vm3-beside ${side}`}
    >
      <div className="body">
        <h3>Scale</h3>
        {number("sx", "Horizontal scale", "H", scale)}
        {number("sy", "Vertical scale", "V", scale)}
        <h3>Move</h3>
        {number("dx", "Horizontal move", "H", { suffix: "px", units })}
        {number("dy", "Vertical move", "V", { suffix: "px", units })}
        <h3>Rotate</h3>
        <NumberField
          label="Angle"
          caption="↻"
          min={-360}
          max={360}
          suffix="°"
          value={spec.angle}
          onChange={(angle) => set({ angle })}
        />
      </div>
      <div className="checks">
        <CheckBox label="Reflect X" checked={spec.flipX} onChange={(flipX) => set({ flipX })} />
        <CheckBox label="Reflect Y" checked={spec.flipY} onChange={(flipY) => set({ flipY })} />
        <CheckBox label="Preview" checked={preview} onChange={setPreview} />
      </div>
      <p>
        Each object changes about its own centre. Copy keeps the originals and adds the transformed copies.
        Transform again ({keysText("⇧⌘T")}) repeats it.
      </p>
      <ProFooter>
        <Button onClick={cancel}>Cancel</Button>
        <Button onClick={() => apply(true)}>Copy</Button>
        <Button kind="primary" onClick={() => apply(false)}>
          OK
        </Button>
      </ProFooter>
    </Modal>
  );
}
