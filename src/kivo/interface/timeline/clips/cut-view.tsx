import { memo } from "react";
import { clamp } from "../../../../base/maths.ts";
import { Icon } from "../../../../kit/index.ts";
import { TRANSITIONS } from "../../../model/catalogs/transitions.ts";
import { formatTimecode } from "../../../model/timecode.ts";

interface CutViewProps {
  /** The clip that the transition leads into */
  readonly clip: string;
  readonly type: string;
  /** Frames */
  readonly at: number;
  readonly length: number;
  /** Of the row */
  readonly top: number;
  readonly height: number;
  readonly ppf: number;
  readonly fps: number;
  readonly selected: boolean;
}

/** A transition, over the cut that it blends. Below its middle the edges of the clips can be taken hold of. */
export const CutView = memo(function CutView(props: CutViewProps) {
  const { clip, type, at, length, top, height, ppf, fps, selected } = props;
  const name = TRANSITIONS.find(({ id }) => id === type)?.name ?? "Transition";
  const width = Math.max(10, length * ppf);
  return (
    <div
      className={`kv-cut ${selected ? "selected" : ""}`}
      style={{ left: (at - length / 2) * ppf, width, top, height }}
    >
      <Icon name="transition" size={clamp(height - 8, 8, 16)} />
      <i data-cut={clip} title={`${name} · ${formatTimecode(length, fps)}`}>
        <i data-side="left" />
        <i data-side="right" />
      </i>
    </div>
  );
});
