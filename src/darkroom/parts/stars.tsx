import { type CSSProperties, useState } from "react";
import { counted } from "../../base/counted.ts";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { useLibrary } from "../library/use-library.ts";
import "./marks.css";

const middle = { x: 6, y: 6.3 };

/** Ten corners, in turn on a wide and on a narrow circle */
const starAt = (left: number): string =>
  `M${Array.from({ length: 10 }, (_, corner) => {
    const [angle, reach] = [Math.PI * (corner / 5 - 0.5), corner % 2 ? 2.35 : 5.3];
    const [x, y] = [left + middle.x + reach * Math.cos(angle), middle.y + reach * Math.sin(angle)];
    return `${x.toFixed(2)} ${y.toFixed(2)}`;
  }).join("L")}Z`;
const star = starAt(0);
const point = "M6 5a1 1 0 1 0 0 2a1 1 0 1 0 0-2";

const Star = ({ lit }: { readonly lit: boolean }) => (
  <svg viewBox="0 0 12 12" aria-hidden="true">
    <path d={lit ? star : point} />
  </svg>
);

/** Rates this photo alone, whatever is selected; its own rating again takes it away. */
export function Stars({ photo, large }: { readonly photo: PhotoRecord; readonly large?: boolean }) {
  const library = useLibrary();
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: presses are only kept from what lies beneath
    <span
      className={`stars ${large ? "large" : ""}`}
      role="group"
      aria-label="Rating"
      data-arrows
      onClick={(event) => event.stopPropagation()}
      onDoubleClick={(event) => event.stopPropagation()}
    >
      {[1, 2, 3, 4, 5].map((rating) => (
        <button
          type="button"
          key={rating}
          className={rating <= photo.rating ? "on" : ""}
          aria-label={counted(rating, "star")}
          onClick={() => void library.change([photo], { rating: photo.rating === rating ? 0 : rating })}
        >
          <Star lit={rating <= photo.rating} />
        </button>
      ))}
    </span>
  );
}

/**
 * The same for the hundreds of cells of a grid, where every drawing slows each frame down: the buttons stand only under
 * the pointer.
 */
export function CellStars({ photo }: { readonly photo: PhotoRecord }) {
  const [isNear, setIsNear] = useState(false);
  const { rating } = photo;
  return (
    <span onPointerEnter={() => setIsNear(true)} onPointerLeave={() => setIsNear(false)}>
      {isNear ? (
        <Stars photo={photo} />
      ) : (
        <span className="stars" role="img" aria-label={counted(rating, "star")}>
          {rating > 0 && <LitStars count={rating} />}
          <i style={{ "--count": 5 - rating } as CSSProperties} />
        </span>
      )}
    </span>
  );
}

/** As many stars as it has, for small pictures */
export const StarText = ({ rating }: { readonly rating: number }) => (
  <span className="stars small">{rating > 0 && <LitStars count={rating} />}</span>
);

const LitStars = ({ count }: { readonly count: number }) => (
  <svg className="on" viewBox={`0 0 ${12 * count} 12`} aria-hidden="true">
    <path d={Array.from({ length: count }, (_, index) => starAt(12 * index)).join("")} />
  </svg>
);
