/*
 * Shows a colour label as a dot and offers all of them as buttons, both drawn from the
 * colourLabels list.
 */
import type { CSSProperties } from "react";
import { type ColourLabel, colourLabels } from "../../photo/library/photo-record.ts";
import "./marks.css";

/**
 * Hands the colour to the stylesheet as a custom property, which CSSProperties doesn't know, hence
 * the cast.
 */
const colourOf = (swatch: string): CSSProperties => ({ "--label": swatch }) as CSSProperties;

export function LabelDot({ label }: { readonly label: ColourLabel | null }) {
  // Null matches no id, so an unlabelled photo draws nothing.
  const found = colourLabels.find(({ id }) => id === label);
  return found ? <i className="label-dot" style={colourOf(found.swatch)} title={found.id} /> : null;
}

interface SwatchesProps {
  readonly value: ColourLabel | null;
  /**
   * Also called for the label that is already on; taking it away is up to the owner.
   */
  readonly onPick: (label: ColourLabel) => void;
  /** Name the keys that do the same. */
  readonly keys?: boolean;
}

export const LabelSwatches = ({ value, onPick, keys }: SwatchesProps) =>
  colourLabels.map(({ id, swatch, key }) => (
    <button
      type="button"
      key={id}
      className={`label-swatch ${id === value ? "active" : ""}`}
      style={colourOf(swatch)}
      aria-label={id}
      aria-pressed={id === value}
      title={keys && key ? `${id} (${key})` : id}
      onClick={() => onPick(id)}
    />
  ));
