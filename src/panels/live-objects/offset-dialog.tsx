import { useEffect, useRef, useState } from "react";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { type OffsetJoin, offsetLayers } from "../../design/offset-path.ts";
import { Button, Modal, ProFooter, SegmentedControl, Slider } from "../../kit/index.ts";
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
  const [start] = useState(() => {
    const state = editor.state.get();
    return { doc: editor.history.doc, boardID: activeBoard(state).id, ids: state.sel.ids };
  });
  const [offset, setOffset] = useState(12);
  const [join, setJoin] = useState<OffsetJoin>("round");
  const kept = useRef(false);
  const make = () => offsetLayers(start.doc, start.boardID, start.ids, offset, join);

  useEffect(() => {
    editor.checkpoint();
    return () => {
      if (!kept.current) editor.history.cancel();
    };
  }, [editor]);
  useEffect(() => {
    const timer = setTimeout(() => {
      editor.live(offsetLayers(start.doc, start.boardID, start.ids, offset, join)?.doc ?? start.doc);
    }, pause);
    return () => clearTimeout(timer);
  }, [editor, start, offset, join]);

  const keep = () => {
    const made = make();
    if (!made) {
      editor.notify("Nothing is left at that offset. Choose a smaller one.");
      return;
    }
    kept.current = true;
    editor.commit(made.doc);
    editor.setSel({ boardID: start.boardID, ids: made.ids, board: false });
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
        <Button kind="primary" onClick={keep}>
          Offset
        </Button>
      </ProFooter>
    </Modal>
  );
}
