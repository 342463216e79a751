import { type DragEvent, memo, useState } from "react";
import type { Editor } from "../../canvas/editor/editor.ts";
import { elementDragType } from "../../canvas/editor/requests.ts";
import { activeBoard } from "../../canvas/editor/selectors.ts";
import { useEditor } from "../../canvas/editor/use-editor.ts";
import { placedBox } from "../../design/placed-box.ts";
import { Icon } from "../../kit/index.ts";
import type { ArtAsset } from "../../render/library-art/catalog/asset-catalog.ts";
import { toggleFavourite } from "../kept.ts";
import { waysOf } from "./place-element.ts";

interface PieceProps {
  readonly art: ArtAsset;
  readonly favourite: boolean;
  /** Painted to the edges */
  readonly full: boolean;
  readonly place: () => void;
}

/** One piece of art, on the panel itself: press to place it, or drag it to where it belongs. */
export const Piece = memo(PieceTile, (a, b) => a.art === b.art && a.favourite === b.favourite);

function PieceTile({ art, favourite, full, place }: PieceProps) {
  const editor = useEditor();
  // Each key of a search makes dozens of tiles, of which a hand reaches few.
  const [reached, setReached] = useState(false);
  const reach = () => setReached(true);
  return (
    <div className={full ? "vm3-piece full" : "vm3-piece"} onPointerEnter={reach} onFocus={reach}>
      <button
        type="button"
        title={art.name}
        aria-label={art.name}
        draggable
        onPointerDown={() => void fetch(art.src).catch(() => undefined)}
        onDragStart={(event) => carry(event, art, editor)}
        onClick={place}
      >
        <img src={art.thumb} alt="" loading="lazy" decoding="async" draggable={false} />
      </button>
      {(reached || favourite) && (
        <button
          type="button"
          className="vm3-heart"
          title="Favourite"
          aria-label="Favourite"
          aria-pressed={favourite}
          onClick={() => toggleFavourite(art.id)}
        >
          <Icon name="heart" size={16} />
        </button>
      )}
    </div>
  );
}

/** Under the pointer the piece has the size that it will have on the page. */
function carry(event: DragEvent<HTMLElement>, art: ArtAsset, editor: Editor): void {
  event.dataTransfer.setData(elementDragType, art.id);
  event.dataTransfer.effectAllowed = "copy";
  const state = editor.state.get();
  const board = activeBoard(state);
  const ways = waysOf(art);
  const box = placedBox(board, { w: art.width, h: art.height }, ways);
  const w = (box.w / 100) * board.width * state.view.zoom;
  const h = (box.h / 100) * board.height * state.view.zoom;
  const picture = event.currentTarget.querySelector("img")!.cloneNode() as HTMLImageElement;
  picture.className = "vm3-carried-piece";
  picture.style.objectFit = ways.background ? "cover" : "contain";
  picture.style.width = `${w}px`;
  picture.style.height = `${h}px`;
  document.body.append(picture);
  event.dataTransfer.setDragImage(picture, w / 2, h / 2);
  // The browser has taken its picture once this task is over.
  setTimeout(() => picture.remove());
}
