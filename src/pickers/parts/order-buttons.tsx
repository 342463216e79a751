import "./parts.css";

interface OrderButtonsProps {
  readonly index: number;
  readonly count: number;
  /** What is taken away, for its button's name */
  readonly name?: string;
  readonly onMove: (to: number) => void;
  readonly onRemove: () => void;
}

/** Moves an entry of a list up or down, or takes it out. */
export const OrderButtons = ({ index, count, name, onMove, onRemove }: OrderButtonsProps) => (
  <div className="vm3-order">
    <button type="button" aria-label="Move up" disabled={index === 0} onClick={() => onMove(index - 1)}>
      ↑
    </button>
    <button
      type="button"
      aria-label="Move down"
      disabled={index === count - 1}
      onClick={() => onMove(index + 1)}
    >
      ↓
    </button>
    <button type="button" aria-label={name ? `Remove ${name}` : "Remove"} onClick={onRemove}>
      ×
    </button>
  </div>
);

export function moved<Item>(list: readonly Item[], from: number, to: number): readonly Item[] {
  return list.toSpliced(from, 1).toSpliced(to, 0, list[from]);
}
