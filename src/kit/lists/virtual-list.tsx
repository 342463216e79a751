import {
  type CSSProperties,
  type HTMLAttributes,
  type ReactNode,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { watchView } from "./watch-view.ts";
import "./virtual-list.css";

export interface VirtualListHandle {
  /** Scrolls just as far as it takes to see the row. */
  reveal(index: number): void;
  readonly element: HTMLElement;
}

interface VirtualListProps extends Omit<HTMLAttributes<HTMLDivElement>, "children" | "onScroll"> {
  readonly count: number;
  /** px; a function where rows differ. Keep its identity while the heights stay the same. */
  readonly rowHeight: number | ((index: number) => number);
  readonly row: (index: number) => ReactNode;
  readonly rowKey?: (index: number) => string | number;
  readonly ref?: React.Ref<VirtualListHandle>;
}

/** Rows kept ready above and below the window */
const spare = 8;

/** A list of any length: only the rows in view exist. */
export function VirtualList(props: VirtualListProps) {
  const { count, rowHeight, row, rowKey = (index) => index, ref, className = "", ...rest } = props;
  const frame = useRef<HTMLDivElement>(null);
  const [view, setView] = useState({ first: 0, last: 40 });
  const tops = useMemo(() => topsOf(count, rowHeight), [count, rowHeight]);

  useLayoutEffect(() => {
    const element = frame.current!;
    const look = () => {
      // Not shown yet: the first rows stand ready.
      if (!element.clientHeight) return;
      const first = Math.max(0, rowAt(tops, element.scrollTop) - spare);
      const last = Math.min(count, rowAt(tops, element.scrollTop + element.clientHeight) + 1 + spare);
      setView((old) => (old.first === first && old.last === last ? old : { first, last }));
    };
    return watchView(element, look);
  }, [tops, count]);

  useImperativeHandle(
    ref,
    () => ({
      element: frame.current!,
      reveal(index) {
        const element = frame.current!;
        // What comes into view stands clear of the fade at a panel's edge.
        const room = Number.parseFloat(getComputedStyle(element).scrollPaddingTop) || 0;
        const top = tops(index);
        const bottom = tops(index + 1);
        if (top < element.scrollTop) element.scrollTop = top - room;
        else if (bottom > element.scrollTop + element.clientHeight)
          element.scrollTop = bottom + room - element.clientHeight;
      },
    }),
    [tops],
  );

  const shown = [];
  for (let index = view.first; index < Math.min(view.last, count); index += 1) {
    const place = { top: tops(index), height: tops(index + 1) - tops(index) } satisfies CSSProperties;
    shown.push(
      <div key={rowKey(index)} className="vm3-list-row" style={place}>
        {row(index)}
      </div>,
    );
  }
  return (
    <div ref={frame} className={`vm3-list ${className}`} {...rest}>
      <div style={{ height: tops(count) }}>{shown}</div>
    </div>
  );
}

type Tops = (index: number) => number;

function topsOf(count: number, rowHeight: VirtualListProps["rowHeight"]): Tops {
  if (typeof rowHeight === "number") return (index) => index * rowHeight;
  const sums = new Float64Array(count + 1);
  for (let index = 0; index < count; index += 1) sums[index + 1] = sums[index] + rowHeight(index);
  return (index) => sums[Math.min(index, count)];
}

/** The row at this height, by halving */
function rowAt(tops: Tops, y: number): number {
  let low = 0;
  let high = 1;
  while (tops(high) <= y && tops(high) !== tops(high * 2)) high *= 2;
  while (low < high) {
    const middle = (low + high + 1) >> 1;
    if (tops(middle) <= y) low = middle;
    else high = middle - 1;
  }
  return low;
}
