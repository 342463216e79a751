import type { CSSProperties } from "react";
import type { PhotoRecord } from "../../photo/library/photo-record.ts";
import { Flags } from "../parts/flags.tsx";
import { LabelDot } from "../parts/labels.tsx";
import { Shot } from "../parts/shot.tsx";
import { Stars } from "../parts/stars.tsx";
import { usePreview } from "../photos/use-pictures.ts";
import { useLibrary, useLibraryState } from "./use-library.ts";
import "./compare.css";

const longEdge = 1600;

/** Side by side: columns by the number of photos */
const columns = [1, 1, 2, 3, 2, 3, 3, 4, 4];

export function Compare({ photos }: { readonly photos: readonly PhotoRecord[] }) {
  const library = useLibrary();
  const lead = useLibraryState((state) => library.active(state)?.id);
  const wide = columns[photos.length];
  return (
    <>
      <div className="compare-view" style={{ "--columns": wide } as CSSProperties}>
        {photos.map((photo) => (
          <Compared key={photo.id} photo={photo} isLead={photo.id === lead} />
        ))}
      </div>
      <p className="hint-line">
        Compare · click to make one the lead · double-click to look closer · Esc to go back
      </p>
    </>
  );
}

function Compared({ photo, isLead }: { readonly photo: PhotoRecord; readonly isLead: boolean }) {
  const library = useLibrary();
  const preview = usePreview(photo, longEdge);
  const { id, name, flag, label } = photo;
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the Darkroom's own keys do the same
    <figure
      aria-label={name}
      className={`${isLead ? "lead" : ""} ${flag === "reject" ? "rejected" : ""}`}
      onClick={() => library.lead(id)}
      onDoubleClick={() => library.openLoupe(id)}
    >
      <span className="place">
        <Shot bare photo={photo} preview={preview} />
      </span>
      <figcaption>
        <Stars photo={photo} />
        <Flags flag={flag} onFlag={(next) => void library.change([photo], { flag: next })} />
        <span className="grow" />
        <LabelDot label={label} />
        <span className="name">{name}</span>
      </figcaption>
    </figure>
  );
}
