import { DoodleIcon } from "./doodle-icon.tsx";
import type { Start } from "./starts.ts";

interface StartTilesProps {
  readonly starts: readonly Start[];
  readonly onStart: (start: Start) => void;
  /** Five to a row, else four */
  readonly quick?: boolean;
}

export const StartTiles = ({ starts, onStart, quick }: StartTilesProps) => (
  <div className={`vd-starts ${quick ? "quick" : ""}`}>
    {starts.map((start) => (
      <button type="button" key={start.label} onClick={() => onStart(start)}>
        <DoodleIcon kind={start.doodle} />
        <b>{start.label}</b>
        <small>{start.note}</small>
      </button>
    ))}
  </div>
);
