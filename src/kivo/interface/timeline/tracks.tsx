import { useEffect, useLayoutEffect, useRef } from "react";
import { formatTimecode } from "../../model/timecode.ts";
import { useKivo, usePlayhead, useProject } from "../editor/context.ts";
import { Lanes } from "./lanes.tsx";
import { Ruler } from "./ruler.tsx";
import "./tracks.css";
import { useBoard, useView } from "./view/board.ts";

/**
 * Ruler, heads and lanes scroll as one element, in which ruler and heads stick to its edges: so they stay level with
 * the lanes however fast these move.
 */
export function Tracks() {
  const { player, timeline } = useKivo();
  const board = useBoard();
  const scroller = useRef<HTMLDivElement>(null);
  const corner = useRef<HTMLOutputElement>(null);
  const isEmpty = useProject(({ clips }) => !clips.length);

  useLayoutEffect(() => {
    const element = scroller.current!;
    const measure = () =>
      board.tell({
        width: Math.max(0, element.clientWidth - corner.current!.offsetWidth),
        height: Math.max(0, element.clientHeight - corner.current!.offsetHeight),
      });
    const watcher = new ResizeObserver(measure);
    watcher.observe(element);
    return () => watcher.disconnect();
  }, [board]);

  useEffect(() => {
    timeline.set(board);
    const stop = player.playhead.subscribe(board.follow);
    return () => {
      stop();
      timeline.set(null);
    };
  }, [board, player, timeline]);

  useEffect(() => {
    if (!isEmpty) board.tell({});
  }, [board, isEmpty]);

  const scroll = () => {
    const { scrollLeft, scrollTop } = scroller.current!;
    const { x, y } = board.view.get();
    // The element rounds what zooming set, and must not take the rest away.
    if (Math.abs(scrollLeft - x) >= 1 || Math.abs(scrollTop - y) >= 1)
      board.tell({ x: scrollLeft, y: scrollTop });
  };

  return (
    <>
      <div className="kv-tracks" ref={scroller} onScroll={scroll}>
        <output className="now" title="Playhead" ref={corner}>
          <Now />
        </output>
        <Ruler />
        <div className="heads" />
        <Lanes />
      </div>
      <ScrollKeeper scroller={scroller} />
    </>
  );
}

function Now() {
  const fps = useProject((project) => project.fps);
  return formatTimecode(
    usePlayhead((frame) => frame),
    fps,
  );
}

/** Scrolls the element to where the view was moved, once the lanes have their new size. */
function ScrollKeeper({ scroller }: { readonly scroller: React.RefObject<HTMLDivElement | null> }) {
  const [x, y] = useView((view) => [view.x, view.y, view.ppf]);
  useLayoutEffect(() => {
    const element = scroller.current!;
    if (Math.abs(element.scrollLeft - x) >= 1) element.scrollLeft = x;
    if (Math.abs(element.scrollTop - y) >= 1) element.scrollTop = y;
  });
  return null;
}
