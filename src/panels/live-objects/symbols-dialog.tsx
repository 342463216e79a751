import { useEffect, useRef, useState } from "react";
import { counted } from "../../base/counted.ts";
import { activeBoard, selectedLayers } from "../../canvas/editor/selectors.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import {
  createSymbol,
  deleteSymbol,
  detachSymbolInstances,
  placeSymbol,
  renameSymbol,
} from "../../design/live/symbols.ts";
import { copiesOf } from "../../design/live/sync-live-objects.ts";
import type { Artboard, Design, Layer, SymbolDef } from "../../design/records/index.ts";
import { Button, Icon, Modal, TextField } from "../../kit/index.ts";
import { renderSelectionTrimmed } from "../../render/artboard/ready-renders.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import "./live-objects.css";

const none: readonly SymbolDef[] = [];

/** Artwork of which every copy follows the others: made, placed, named and let go */
export function SymbolsDialog({ onClose }: { readonly onClose: () => void }) {
  const editor = useEditor();
  const doc = useEditorState((state) => state.doc);
  const selected = useEditorState(selectedLayers);
  const [name, setName] = useState("New symbol");
  const symbols = doc.symbols ?? none;
  const [first, ...others] = selected;
  const link = others.length ? undefined : symbols.find(({ id }) => id === first?.symbolID);

  const boardID = () => activeBoard(editor.state.get()).id;
  const show = (next: Design, id: string | null) => {
    if (!id) return;
    const board = boardID();
    editor.commit(next);
    editor.setSel({ boardID: board, ids: [id], board: false });
  };
  const make = () => {
    const title = name.trim() || "Symbol";
    const ids = selected.map(({ id }) => id);
    const { doc: next, id } = createSymbol(editor.history.doc, boardID(), ids, title);
    show(next, id);
    if (id)
      editor.notify(`“${title}” is a symbol — place copies from Symbols; edit any copy and they all follow.`);
  };
  const place = (symbolID: string) => {
    const { doc: next, id } = placeSymbol(editor.history.doc, boardID(), symbolID);
    show(next, id);
  };

  return (
    <Modal
      title="Symbols"
      eyebrow="Edit one copy, every copy follows"
      className="vm3-symbols vm3-beside"
      onClose={onClose}
    >
      <div className="body">
        <TextField label="Symbol name" hideLabel value={name} onChange={setName} />
        <Button icon="plus" disabled={!selected.length} onClick={make}>
          Make symbol from selection
        </Button>
        {!selected.length && <p>Select some artwork first to turn it into a symbol.</p>}
        {link && (
          <p className="link">
            The selection is a copy of “{link.name}”.
            <Button
              kind="quiet"
              onClick={() => editor.commit(detachSymbolInstances(editor.history.doc, boardID(), [first!.id]))}
            >
              Break link
            </Button>
          </p>
        )}
        {symbols.length ? (
          <div className="symbols">
            {symbols.map((symbol) => (
              <SymbolTile
                key={symbol.id}
                symbol={symbol}
                doc={doc}
                images={editor.images}
                onPlace={() => place(symbol.id)}
                onRename={(title) =>
                  editor.commit(
                    renameSymbol(editor.history.doc, symbol.id, title),
                    `symbol-name-${symbol.id}`,
                  )
                }
                onDelete={() => editor.commit(deleteSymbol(editor.history.doc, symbol.id))}
              />
            ))}
          </div>
        ) : (
          <p>
            No symbols yet. Symbols are perfect for logos, icons, badges and anything you repeat across
            artboards: change one and they all change. Each copy can still be moved and resized on its own.
          </p>
        )}
      </div>
    </Modal>
  );
}

interface SymbolTileProps {
  readonly symbol: SymbolDef;
  readonly doc: Design;
  readonly images: ImageCache;
  readonly onPlace: () => void;
  readonly onRename: (name: string) => void;
  readonly onDelete: () => void;
}

function SymbolTile({ symbol, doc, images, onPlace, onRename, onDelete }: SymbolTileProps) {
  const copies = copiesOf(doc, symbol.id);
  const [copy] = copies;
  const placing = {
    disabled: !copy,
    title: copy ? "Place a copy on this artboard" : "All of its copies were deleted: undo brings them back",
    onClick: onPlace,
  };
  return (
    <div>
      <button type="button" {...placing} aria-label={`Place ${symbol.name}`}>
        {copy ? <Picture doc={doc} images={images} {...copy} /> : <Icon name="symbol" size={24} />}
      </button>
      <div className="name">
        <TextField label="Symbol name" hideLabel value={symbol.name} onChange={onRename} />
        <small>{counted(copies.length, "copy", "copies")}</small>
      </div>
      <Button kind="quiet" {...placing}>
        Place
      </Button>
      <Button kind="quiet" title="Delete the symbol (its copies become ordinary groups)" onClick={onDelete}>
        Delete
      </Button>
    </div>
  );
}

/** Pixels on the longer side */
const pictureSide = 240;

interface PictureProps {
  readonly doc: Design;
  readonly images: ImageCache;
  readonly board: Artboard;
  readonly group: Layer;
}

function Picture({ doc, images, board, group }: PictureProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const newest = useRef(doc);
  newest.current = doc;
  // biome-ignore lint/correctness/useExhaustiveDependencies: other changes of the design show elsewhere
  useEffect(() => {
    let wanted = true;
    const longer = Math.max((group.w / 100) * board.width, (group.h / 100) * board.height, 1);
    const scale = Math.min(2, pictureSide / longer);
    renderSelectionTrimmed(newest.current, board, [group.id], images, scale).then(
      (picture) => {
        if (!wanted || !canvas.current) return;
        Object.assign(canvas.current, { width: picture.width, height: picture.height });
        canvas.current.getContext("2d")!.drawImage(picture, 0, 0);
      },
      () => undefined,
    );
    return () => {
      wanted = false;
    };
  }, [board.layers, group.id, images]);
  return <canvas ref={canvas} style={{ background: board.transparent ? undefined : board.background }} />;
}
