import { useEffect, useState } from "react";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { type OffsetJoin, offsetLayers } from "../../design/offset-path.ts";
import { Button, Modal, ProFooter, SegmentedControl, Slider } from "../../kit/index.ts";
import { useTrial } from "./trial.ts";
import "./live-objects.css";

const joins = [
  { value: "round", label: "Round" },
  { value: "miter", label: "Miter" },
  { value: "bevel", label: "Bevel" },
] as const;

/** Milliseconds without a change before the board shows it */
const pause = 120;

/** A larger or smaller outline under each selected path, shown on the board before it is kept */
export function OffsetPathDialog({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const { start, keep } = useTrial();
  const [offset, setOffset] = useState(12);
  const [join, setJoin] = useState<OffsetJoin>("round");

  useEffect(() => {
    const timer = setTimeout(() => {
      editor.live(offsetLayers(start.doc, start.board.id, start.ids, offset, join)?.doc ?? start.doc);
    }, pause);
    return () => clearTimeout(timer);
  }, [editor, start, offset, join]);

  const apply = () => {
    const made = offsetLayers(start.doc, start.board.id, start.ids, offset, join);
    if (!made) {
      editor.notify("Nothing is left at that offset. Choose a smaller one.");
      return;
    }
    keep(made);
    onClose();
  };

  return (
    <Modal
      title="Offset path"
      eyebrow="A new outline around (or inside) the shape"
      className="vm3-repeat vm3-beside"
      onClose={onClose}
    >
      <div className="body">
        <Slider
          label="Offset"
          min={-200}
          max={400}
          value={offset}
          format={(length) => `${length} px`}
          onChange={setOffset}
        />
        <SegmentedControl label="Joins" value={join} options={joins} onChange={setJoin} />
        <p>
          Positive grows outward (great for sticker borders and outlines), negative shrinks inward. The
          original stays; the offset goes underneath it.
        </p>
      </div>
      <ProFooter>
        <Button onClick={onClose}>Cancel</Button>
        <Button kind="primary" onClick={apply}>
          Offset
        </Button>
      </ProFooter>
    </Modal>
  );
}
