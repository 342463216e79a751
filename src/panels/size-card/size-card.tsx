import type { CSSProperties, ReactNode } from "react";
import "./size-card.css";

export interface CardShape {
  /** Of the whole thumbnail */
  readonly width: number;
  readonly height: number;
  /** Artboards in it, and how many stand in a row */
  readonly cells?: number;
  readonly columns?: number;
}

interface SizeCardProps {
  readonly shape: CardShape;
  readonly name: string;
  readonly note: string;
  readonly title?: string | undefined;
  readonly chosen?: boolean;
  readonly onPress: () => void;
}

/** A size in its proportions, standing on a line with the others of its row. */
export const SizeCard = ({ chosen, title, onPress, ...shown }: SizeCardProps) => (
  <button type="button" className="vm3-size-card" title={title} aria-pressed={chosen} onClick={onPress}>
    <SizeFace {...shown} />
  </button>
);

/** The same as a check box */
export const SizeCheck = ({ chosen, onPress, name, ...shown }: SizeCardProps) => (
  <label className="vm3-size-card vm3-check">
    <input type="checkbox" checked={chosen} aria-label={name} onChange={onPress} />
    <SizeFace name={name} {...shown} />
  </label>
);

function SizeFace({ shape, name, note }: Pick<SizeCardProps, "shape" | "name" | "note">) {
  const { width, height, cells = 1, columns = 1 } = shape;
  const style = { "--ratio": width / height, "--columns": columns } as CSSProperties;
  return (
    <>
      <span className="face">
        <i style={style}>
          {Array.from({ length: cells }, (_, cell) => (
            <i key={cell} />
          ))}
        </i>
      </span>
      <b>{name}</b>
      <small>{note}</small>
    </>
  );
}

export const SizeCards = ({ children }: { readonly children: ReactNode }) => (
  <div className="vm3-size-cards">{children}</div>
);
