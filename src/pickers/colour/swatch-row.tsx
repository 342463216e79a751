import { chipStyle } from "../../kit/index.ts";
import "./swatch-row.css";

interface SwatchRowProps {
  readonly caption: string;
  readonly colours: readonly string[];
  readonly current: string;
  readonly onPick: (colour: string) => void;
  /** Put before the colour in a swatch's accessible name */
  readonly verb?: string;
  readonly className: string;
}

/** Colours to take, under a small caption; nothing when there are none. */
export function SwatchRow({ caption, colours, current, onPick, verb = "", className }: SwatchRowProps) {
  if (colours.length === 0) return null;
  return (
    <div className={`vm3-swatches ${className}`}>
      <small>{caption}</small>
      <div>
        {colours.map((colour) => (
          <button
            type="button"
            key={colour}
            className={colour.toLowerCase() === current.toLowerCase() ? "on active" : ""}
            title={colour}
            aria-label={verb + colour}
            style={chipStyle(colour)}
            onClick={() => onPick(colour)}
          />
        ))}
      </div>
    </div>
  );
}
