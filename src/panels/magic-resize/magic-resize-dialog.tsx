import { useState } from "react";
import { counted } from "../../base/counted.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { artboardRect, unionBounds } from "../../design/geometry.ts";
import { changeFormat, copyToFormats, type NamedSize } from "../../design/operations/sized-artboards.ts";
import type { Artboard } from "../../design/records/index.ts";
import { canvasPresets } from "../../design/sizes/canvas-presets.ts";
import { Button, CheckBox, Modal, ProFooter } from "../../kit/index.ts";
import { strokesOnPage } from "../../render/artboard/ready-renders.ts";
import { SizeCards, SizeCheck } from "../size-card/size-card.tsx";
import "./magic-resize.css";

const usual = ["instagram-square", "instagram-story", "pinterest-standard", "facebook-banner"];

/** Lays the active artboard out anew in other sizes. */
export function ResizeToFormats({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const board = useEditorState(activeBoard);
  const resize = async (sizes: readonly NamedSize[], inPlace: boolean) => {
    // A picture that is missing hinders nobody: then painted layers are laid out by their boxes.
    const strokes = await strokesOnPage(editor.history.doc, board, editor.images).catch(() => undefined);
    const { doc } = editor.history;
    if (inPlace) {
      editor.commit(changeFormat(doc, board.id, sizes[0], strokes));
      editor.notify(`Resized to ${sizes[0].name}`);
      return;
    }
    const next = copyToFormats(doc, board.id, sizes, strokes);
    editor.commit(next);
    editor.notify(`Made ${counted(sizes.length, "new size")} — check each one, then tweak.`);
    editor.fitTo(unionBounds(next.artboards.map(artboardRect))!);
  };
  return <MagicResizeDialog board={board} onClose={onClose} onResize={resize} />;
}

interface MagicResizeDialogProps {
  readonly board: Pick<Artboard, "name" | "width" | "height" | "print">;
  readonly onClose: () => void;
  readonly onResize: (sizes: readonly NamedSize[], inPlace: boolean) => void;
}

export function MagicResizeDialog({ board, onClose, onResize }: MagicResizeDialogProps) {
  const offered = canvasPresets.filter(
    ({ artboards, width, height }) => !artboards && !(width === board.width && height === board.height),
  );
  const [ticked, setTicked] = useState<readonly string[]>(usual);
  const [replace, setReplace] = useState(false);
  const chosen = offered.filter(({ id }) => ticked.includes(id));
  const one = chosen.length === 1;
  const make = () => {
    onResize(
      chosen.map(({ name, width, height }) => ({ name, width, height })),
      one && replace,
    );
    onClose();
  };
  return (
    <Modal
      title="Resize to every format"
      eyebrow="MAGIC RESIZE"
      onClose={onClose}
      wide
      className="vm3-magic-resize"
    >
      <p>
        Vemble re-lays “{board.name}” for each size: backgrounds fill the new frame, things near an edge stay
        near it, and type and photos scale evenly instead of stretching. Each new size lands as its own
        artboard beside the original.
        {board.print?.kind === "cover-wrap" && " Of a print wrap, the copies show the front."}
      </p>
      <div className="body">
        <SizeCards>
          {offered.map((preset) => (
            <SizeCheck
              key={preset.id}
              shape={preset}
              name={preset.name}
              note={`${preset.width} × ${preset.height}`}
              chosen={ticked.includes(preset.id)}
              onPress={() =>
                setTicked((old) =>
                  old.includes(preset.id) ? old.filter((id) => id !== preset.id) : [...old, preset.id],
                )
              }
            />
          ))}
        </SizeCards>
      </div>
      <ProFooter>
        <CheckBox
          label="Resize this artboard instead of copying (one size only)"
          checked={replace}
          disabled={!one}
          onChange={setReplace}
        />
        <span className="vm3-grow" />
        <Button onClick={onClose}>Cancel</Button>
        <Button kind="primary" disabled={!chosen.length} onClick={make}>
          Make {chosen.length} {one ? "size" : "sizes"}
        </Button>
      </ProFooter>
    </Modal>
  );
}
