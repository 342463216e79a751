import type { CSSProperties } from "react";
import { Icon } from "../../kit/index.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { shownSize } from "../photos/previews.ts";
import { useThumbnail } from "../photos/use-pictures.ts";
import "./marks.css";

interface ShotProps {
  readonly photo: PhotoRecord;
  /** A larger picture, which lies over the small one as soon as it is decoded */
  readonly preview?: string | null;
  /** Without the signs of culling */
  readonly bare?: boolean;
}

/** A photo as large as its place allows, upright or not */
export function Shot({ photo, preview, bare }: ShotProps) {
  const thumbnail = useThumbnail(photo);
  const { w, h } = shownSize(photo);
  const { flag, raw, edits } = photo;
  return (
    <span className="shot" style={{ "--aspect": w / h } as CSSProperties}>
      <span className="picture">
        <img src={thumbnail} alt="" draggable={false} />
        {preview && <img key={preview} src={preview} alt="" draggable={false} decoding="async" />}
      </span>
      {!bare && (
        <>
          {flag && (
            <i className={`mark ${flag}`}>
              <Icon name={flag === "pick" ? "flag" : "close"} size={14} />
            </i>
          )}
          {raw && <i className="raw">RAW</i>}
          {edits && (
            <i className="edited">
              <Icon name="adjust" size={12} />
            </i>
          )}
        </>
      )}
    </span>
  );
}
