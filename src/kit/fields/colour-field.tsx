import { type CSSProperties, useEffect, useRef, useState } from "react";
import { readColourText } from "../../base/colour.ts";
import { type GestureCalls, useLatest } from "../feel/gesture.ts";
import { useColourInput } from "./colour-input.ts";
import { mixedTitle } from "./mixed.ts";
import { useSelectAll } from "./select-all.ts";
import "./field.css";
import "./colour-field.css";

interface ColourFieldProps extends GestureCalls {
  readonly label: string;
  /** "#rgb" or "#rrggbb"; empty, "none" and "transparent" are no colour */
  readonly value: string;
  /** A colour, or "none" */
  readonly onChange: (colour: string) => void;
  readonly allowNone?: boolean;
  readonly swatches?: readonly string[];
  readonly disabled?: boolean;
  readonly mixed?: boolean;
}

/** What "no colour" becomes when it is switched back */
const firstColour = "#eaa6c4";

/** Fired on the chip's colour input by the colour picker: the owner decides what no colour means. */
export const noColourEvent = "vemble-colour-none";

/** A chip that opens the colour picker, and the colour as text. */
export function ColourField(props: ColourFieldProps) {
  const { label, value, allowNone, swatches = [], disabled, mixed } = props;
  const none = isNoColour(value);
  const { input: chip, gesture, report } = useColourInput({ ...props, isOpen: mixed || none });
  const [typed, setTyped] = useState<string | null>(null);
  const dropped = useRef(false);
  const selectAll = useSelectAll();

  const set = (colour: string) => {
    report(colour);
    gesture.end();
  };

  const latest = useLatest(set);
  useEffect(() => {
    if (!allowNone) return undefined;
    const input = chip.current!;
    const clear = () => latest.current("none");
    input.addEventListener(noColourEvent, clear);
    return () => input.removeEventListener(noColourEvent, clear);
  }, [allowNone, chip, latest]);

  const leave = () => {
    const colour = dropped.current || typed === null ? null : typedColour(typed);
    dropped.current = false;
    setTyped(null);
    if (colour && (mixed || colour !== value)) set(colour);
  };

  return (
    <div
      className={`vm3-colour vm3-field ${disabled ? "off" : ""} ${mixed ? "mixed" : ""}`}
      title={mixed ? mixedTitle(label) : undefined}
    >
      <span>{label}</span>
      {allowNone && (
        <button
          type="button"
          className={none ? "active" : ""}
          title="No colour"
          disabled={disabled}
          onClick={() => set(none ? firstColour : "none")}
        >
          ⌀
        </button>
      )}
      <span className={`vm3-chip ${none ? "none" : ""}`} style={chipStyle(none ? "transparent" : value)}>
        <input
          ref={chip}
          type="color"
          aria-label={label}
          disabled={disabled}
          data-allow-none={allowNone ? "1" : undefined}
          data-none={none ? "1" : undefined}
          value={none ? "#ffffff" : (readColourText(value) ?? "#ffffff")}
          onChange={(event) => report(event.currentTarget.value)}
        />
      </span>
      <input
        className={`vm3-hex ${none && typed === null ? "none" : ""}`}
        aria-label={`${label} hex`}
        autoComplete="off"
        spellCheck={false}
        disabled={disabled}
        data-editing={typed === null ? undefined : true}
        value={typed ?? (none ? "None" : value)}
        {...selectAll}
        onChange={(event) => setTyped(event.currentTarget.value)}
        onBlur={leave}
        onKeyDown={(event) => {
          if (event.key !== "Enter" && event.key !== "Escape") return;
          if (event.key === "Escape" && typed !== null) {
            event.stopPropagation();
            dropped.current = true;
          }
          event.currentTarget.blur();
        }}
      />
      {swatches.length > 0 && (
        <div className="vm3-swatch-row">
          {swatches.slice(0, 10).map((colour) => (
            <button
              type="button"
              key={colour}
              title={colour}
              aria-label={`${label} ${colour}`}
              disabled={disabled}
              style={chipStyle(colour)}
              onClick={() => set(colour)}
            />
          ))}
        </div>
      )}
    </div>
  );
}

export const isNoColour = (value: string | null | undefined): boolean =>
  !value || value === "none" || value === "transparent";

export const chipStyle = (colour: string) => ({ "--chip": colour }) as CSSProperties;

/** Hex digits stay as they were typed; what is pasted in another form becomes hex. */
function typedColour(text: string): string | null {
  const digits = text.trim().replace(/^#/, "");
  return /^([0-9a-f]{3}|[0-9a-f]{6})$/i.test(digits) ? `#${digits}` : readColourText(text);
}
