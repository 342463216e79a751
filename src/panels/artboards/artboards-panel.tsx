import { type DragEvent, useEffect, useRef, useState } from "react";
import { counted } from "../../base/counted.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { syncActiveArtboard, updateArtboard } from "../../design/document.ts";
import { artboardRect } from "../../design/geometry.ts";
import { duplicateArtboard } from "../../design/operations/artboards.ts";
import type { Artboard } from "../../design/records/index.ts";
import { Button, IconButton } from "../../kit/index.ts";
import { ArrangeArtboards } from "./arrange-artboards.tsx";
import { useThumbnails } from "./thumbnails.ts";
import "./artboards-panel.css";

/** The artboards in their order, which is the order of export too. */
export function ArtboardsPanel() {
  const editor = useEditor();
  const artboards = useEditorState((state) => state.doc.artboards);
  const current = useEditorState((state) => activeBoard(state).id);
  const thumbnails = useThumbnails();
  const [dragged, setDragged] = useState<string | null>(null);

  const drop = (target: number) => {
    const from = artboards.findIndex((board) => board.id === dragged);
    if (from < 0 || from === target) return;
    const { doc } = editor.state.get();
    const order = doc.artboards.toSpliced(from, 1).toSpliced(target, 0, doc.artboards[from]);
    editor.commit(syncActiveArtboard({ ...doc, artboards: order }));
  };

  return (
    <section className="vm3-boards">
      <header>
        <Button kind="quiet" icon="plus" onClick={() => editor.openDialog("new-board")}>
          New artboard
        </Button>
        <small>Drag to set export order</small>
      </header>
      {artboards.length > 1 && <ArrangeArtboards />}
      <ol>
        {artboards.map((board, place) => (
          <Row
            key={board.id}
            board={board}
            place={place}
            active={board.id === current}
            only={artboards.length < 2}
            thumbnail={thumbnails[board.id]}
            dragged={board.id === dragged}
            takesDrop={dragged !== null}
            onDrag={setDragged}
            onDrop={() => drop(place)}
          />
        ))}
      </ol>
    </section>
  );
}

interface RowProps {
  readonly board: Artboard;
  readonly place: number;
  readonly active: boolean;
  readonly only: boolean;
  readonly thumbnail: string | undefined;
  readonly dragged: boolean;
  /** An artboard is on its way; files and texts are for the board. */
  readonly takesDrop: boolean;
  readonly onDrag: (id: string | null) => void;
  readonly onDrop: () => void;
}

function Row(props: RowProps) {
  const { board, place, active, only, thumbnail, dragged, takesDrop, onDrag, onDrop } = props;
  const editor = useEditor();
  const [naming, setNaming] = useState(false);
  const [over, setOver] = useState(false);
  const row = useRef<HTMLLIElement>(null);
  useEffect(() => {
    if (active) row.current!.scrollIntoView({ block: "nearest" });
  }, [active]);
  const { id, name, width, height, layers, print } = board;
  const select = (boardID: string, whole: boolean) => editor.setSel({ boardID, ids: [], board: whole });

  const duplicate = () => {
    const copy = duplicateArtboard(editor.state.get().doc, id);
    editor.commit(copy.doc);
    select(copy.id, true);
  };

  return (
    <li
      ref={row}
      className={`${active ? "active" : ""} ${dragged ? "dragging" : ""} ${over ? "over" : ""}`}
      // Else the name couldn't be selected with the pointer.
      draggable={!naming}
      onDragStart={(event: DragEvent) => {
        event.dataTransfer.effectAllowed = "move";
        onDrag(id);
      }}
      onDragEnd={() => onDrag(null)}
      onDragOver={(event) => {
        if (!takesDrop) return;
        event.preventDefault();
        setOver(true);
      }}
      onDragLeave={() => setOver(false)}
      onDrop={(event) => {
        if (!takesDrop) return;
        event.preventDefault();
        event.stopPropagation();
        setOver(false);
        onDrop();
      }}
    >
      <button
        type="button"
        className="vm3-board-thumb"
        aria-label={`Show ${name}`}
        onClick={() => {
          select(id, true);
          editor.fitTo(artboardRect(board));
        }}
      >
        <i style={{ aspectRatio: width / height, background: thumbnail ? undefined : board.background }}>
          {thumbnail && <img src={thumbnail} alt="" draggable={false} />}
        </i>
        <small>{place + 1}</small>
      </button>
      <div>
        <input
          aria-label="Artboard name"
          value={name}
          onFocus={() => setNaming(true)}
          onBlur={() => setNaming(false)}
          onChange={(event) => {
            const text = event.currentTarget.value;
            const { doc } = editor.state.get();
            editor.commit(
              updateArtboard(doc, id, (old) => ({ ...old, name: text })),
              `artboard-name-${id}`,
            );
          }}
        />
        <small>{`${width} × ${height} · ${counted(layers.length, "layer")}${print ? " · print" : ""}`}</small>
      </div>
      <IconButton small icon="copy" label="Duplicate artboard" title="Duplicate" onClick={duplicate} />
      <IconButton
        small
        icon="trash"
        label="Delete artboard"
        title="Delete"
        disabled={only}
        onClick={() => editor.requests.deleteArtboard?.(id)}
      />
    </li>
  );
}
