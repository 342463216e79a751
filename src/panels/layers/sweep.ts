/** Presses on eyes and locks: the rows passed over while the pointer is down take the new state of the first. */
export interface Sweep {
  /** Rows from the one to the other, both included */
  pass(from: number, to: number): void;
  end(): void;
}

export function followSweep(first: number, rowAt: (y: number) => number | null, { pass, end }: Sweep): void {
  let last = first;
  const move = (event: PointerEvent) => {
    const row = rowAt(event.clientY);
    if (row === null || row === last) return;
    // A fast hand skips rows.
    pass(last, row);
    last = row;
  };
  const finish = () => {
    window.removeEventListener("pointermove", move);
    window.removeEventListener("pointerup", finish);
    window.removeEventListener("pointercancel", finish);
    end();
  };
  window.addEventListener("pointermove", move);
  window.addEventListener("pointerup", finish);
  window.addEventListener("pointercancel", finish);
}
