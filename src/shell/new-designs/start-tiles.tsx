import { DoodleIcon, PageDoodle } from "./doodle-icon.tsx";
import type { Start } from "./starts.ts";

interface StartTilesProps {
  readonly starts: readonly Start[];
  readonly onStart: (start: Start) => void;
  /** Five to a row, each with a picture of what may come of it; else four, or threes */
  readonly quick?: boolean;
}

export const StartTiles = ({ starts, onStart, quick }: StartTilesProps) => (
  <div className={`vd-starts ${quick ? "quick" : starts.length % 3 ? "" : "threes"}`} data-arrows>
    {starts.map((start) => {
      const { label, note, doodle, picture } = start;
      return (
        <button type="button" key={label} onClick={() => onStart(start)}>
          {typeof doodle === "string" ? <DoodleIcon kind={doodle} /> : <PageDoodle {...doodle} />}
          {picture && <img src={`/vemble-art/starts/${picture}.webp`} alt="" />}
          <b>{label}</b>
          <small>{note}</small>
        </button>
      );
    })}
  </div>
);
