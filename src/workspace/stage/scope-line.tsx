import { type RefObject, useLayoutEffect, useRef, useState } from "react";
import { useEditorState } from "../../canvas/editor/use-editor.ts";
import { ToolTitle } from "../../canvas/tools/bar-parts.tsx";
import { type ScopeBar, toolBars } from "../../canvas/tools/scope-bars.ts";
import { addLayer, Button } from "../../kit/index.ts";
import { combineBar } from "./combine-bar.tsx";
import { groupBar, repositionBar, smartObjectBar } from "./editing-bars.tsx";
import "./scope-line.css";

/** From the left: what is being edited, the tool's options, what can be done with the selection. */
const bars: readonly ScopeBar[] = [smartObjectBar, groupBar, repositionBar, ...toolBars, combineBar];

/** With less room (pixels), not all options of a tool fit beside what the selection offers. */
const leastRoom = 790;

/** Always there, so that the board never moves under the hand. */
export function ScopeLine() {
  const shown = useEditorState((state) => bars.filter((bar) => bar.shows(state)));
  const narrow = useEditorState(({ stage }) => stage.w < leastRoom);
  const titled = shown.some((bar) => bar !== combineBar);
  const tool = useEditorState((state) => state.tool);
  const line = useRef<HTMLDivElement>(null);
  const crowded = useCrowded(line);
  const [openFor, setOpenFor] = useState<string | null>(null);
  const open = crowded && openFor === tool;
  useLayoutEffect(
    () => (open ? addLayer({ element: line.current!, close: () => setOpenFor(null) }) : undefined),
    [open],
  );
  const state = [narrow && "narrow", crowded && "crowded", open && "open"].filter(Boolean).join(" ");
  return (
    <div ref={line} className={`vemble-scope-line ${state}`}>
      {!titled && <ToolTitle />}
      {shown.map(({ id, Bar }) => (
        <Bar key={id} />
      ))}
      {crowded && (
        <div className="vemble-scope-more">
          <Button
            kind="quiet"
            aria-expanded={open}
            title={open ? "Show one line of options" : "Show the options that found no room"}
            onClick={() => setOpenFor(open ? null : tool)}
          >
            {open ? "Less" : "More"}
          </Button>
        </div>
      )}
    </div>
  );
}

/** Is there more in the line than it has room for? Hints don't count: they are the first to go. */
function useCrowded(line: RefObject<HTMLElement | null>): boolean {
  const [crowded, setCrowded] = useState(false);
  useLayoutEffect(() => {
    const element = line.current!;
    const parts = () =>
      [...element.children].filter(
        (child) => !child.matches(".vm3-bar-hint, .vemble-scope-more"),
      ) as HTMLElement[];
    const measure = () => {
      const { columnGap, paddingLeft } = getComputedStyle(element);
      const widths = parts().map(({ offsetWidth }) => offsetWidth);
      const needed = widths.reduce((sum, width) => sum + width + Number.parseFloat(columnGap), 0);
      const room = element.clientWidth - 2 * Number.parseFloat(paddingLeft);
      setCrowded(needed - Number.parseFloat(columnGap) > room);
    };
    const sizes = new ResizeObserver(measure);
    const watch = () => {
      sizes.disconnect();
      for (const part of [element, ...parts()]) sizes.observe(part);
    };
    const changes = new MutationObserver(watch);
    changes.observe(element, { childList: true });
    watch();
    return () => {
      sizes.disconnect();
      changes.disconnect();
    };
  }, [line]);
  return crowded;
}
