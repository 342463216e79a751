import { chipStyle, isNoColour } from "../../kit/index.ts";
import "./fill-stroke-swatches.css";

export type ColourTarget = "fill" | "stroke";

interface FillStrokeSwatchesProps {
  readonly fill: string;
  readonly stroke: string;
  readonly active: ColourTarget;
  readonly onActive: (target: ColourTarget) => void;
  readonly onSwap: () => void;
  readonly onDefault: () => void;
  /** The tool bar opens the colour panel with it. */
  readonly onOpen?: () => void;
  readonly compact?: boolean;
}

/** The two current colours, the one that is edited in front. */
export function FillStrokeSwatches(props: FillStrokeSwatchesProps) {
  const { active, onActive, onSwap, onDefault, onOpen, compact } = props;
  const square = (target: ColourTarget, name: string) => (
    <button
      type="button"
      className={`${target} ${active === target ? "front" : ""} ${isNoColour(props[target]) ? "none" : ""}`}
      title={`${name} (click to edit · X)`}
      aria-label={`${name} colour`}
      aria-pressed={active === target}
      style={chipStyle(props[target])}
      onClick={() => {
        onActive(target);
        onOpen?.();
      }}
    />
  );
  return (
    <div className={`vm3-fillstroke ${compact ? "compact" : ""}`}>
      {square("stroke", "Stroke")}
      {square("fill", "Fill")}
      <button
        type="button"
        className="swap"
        title="Swap colours (X)"
        aria-label="Swap fill and stroke"
        onClick={onSwap}
      >
        <svg viewBox="0 0 8 8" aria-hidden="true">
          <path d="M2.5 1H7v4.5M3.5 0L2.5 1l1 1M6 4.5l1 1 1-1" />
        </svg>
      </button>
      <button
        type="button"
        className="default"
        title="Default fill and stroke (D)"
        aria-label="Default colours"
        onClick={onDefault}
      >
        <svg viewBox="0 0 8 8" aria-hidden="true">
          <path d="M3.5 5.5v2h4v-4h-2" />
          <path className="solid" d="M.5 .5h4.5V5H.5z" />
        </svg>
      </button>
    </div>
  );
}
