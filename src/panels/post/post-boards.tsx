import type { CSSProperties } from "react";
import type { Design } from "../../design/records/index.ts";
import type { ImageCache } from "../../render/image-cache.ts";
import { cropNote, mostPictures } from "../../service/post.ts";
import { useThumbnails } from "../export/thumbnails.ts";

interface PostBoardsProps {
  readonly doc: Design;
  readonly images: ImageCache;
  /** Ids in posting order */
  readonly picked: readonly string[];
  /** Pictures that have gone up; null while there is no post on its way */
  readonly sent: number | null;
  readonly onChange: (picked: string[]) => void;
  readonly disabled: boolean;
}

/** Pixels on the longest side of a small picture */
const side = 400;

/** Artboards to pick in order. Each stands on a line of its own, which fills as its picture goes up. */
export function PostBoards({ doc, images, picked, sent, onChange, disabled }: PostBoardsProps) {
  const thumbnails = useThumbnails(doc, images, side);
  const toggle = (id: string) => {
    if (picked.includes(id)) onChange(picked.filter((other) => other !== id));
    else if (picked.length < mostPictures) onChange([...picked, id]);
  };
  return (
    <div className="vm3-post-boards">
      {doc.artboards.map((board) => {
        const { id, name, width, height, background } = board;
        const place = picked.indexOf(id) + 1;
        const note = cropNote(board);
        const gone = sent === null || !place ? null : sent >= place ? "100%" : "0%";
        return (
          <button
            type="button"
            key={id}
            aria-pressed={place > 0}
            className={gone ? "sending" : ""}
            title={note || `${width} × ${height}`}
            disabled={disabled}
            style={{ "--sent": gone } as CSSProperties}
            onClick={() => toggle(id)}
          >
            <img
              src={thumbnails.get(id) ?? blank}
              alt=""
              style={{ aspectRatio: `${width} / ${height}`, background }}
            />
            <span>
              <i>{place || ""}</i>
              <b>{name}</b>
              {note && <em>!</em>}
            </span>
          </button>
        );
      })}
    </div>
  );
}

/** Until the picture is drawn, the page's own colour shows. */
const blank = "data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==";
