import { type MouseEvent, useEffect, useLayoutEffect, useRef, useState } from "react";
import { useSlice } from "../../../kit/index.ts";
import { formatTimecode } from "../../model/timecode.ts";
import { useKivo, useProject } from "../editor/context.ts";
import { ClipMenu, type OpenClipMenu } from "./clip-menu.tsx";
import { useClipKeys } from "./hand/clip-keys.ts";
import { doubleClick, pressTracks, selectForMenu } from "./hand/press.ts";
import { useHand, useZoomByWheel } from "./hand/use-hand.ts";
import { Heads } from "./heads.tsx";
import { Lanes } from "./lanes.tsx";
import { Ruler } from "./ruler.tsx";
import "./tracks.css";
import { useView } from "./view/board.ts";

/**
 * Ruler, heads and lanes scroll as one element, in which ruler and heads stick to its edges: so they stay level with
 * the lanes however fast these move.
 */
export function Tracks() {
  const hand = useHand();
  const { board } = hand;
  const { player, timeline } = hand.editor;
  const lanes = useRef<HTMLDivElement>(null);
  const [menu, setMenu] = useState<OpenClipMenu | null>(null);
  const scroller = useRef<HTMLDivElement>(null);
  const corner = useRef<HTMLOutputElement>(null);
  const stands = useRef({ x: 0, y: 0 });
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

  useZoomByWheel(scroller, lanes);
  useClipKeys(lanes);

  const scroll = () => {
    // One more event comes when the tracks are gone.
    if (!scroller.current) return;
    const { scrollLeft, scrollTop } = scroller.current;
    stands.current = { x: scrollLeft, y: scrollTop };
    const { x, y } = board.view.get();
    // The element rounds what zooming set, and must not take the rest away.
    if (Math.abs(scrollLeft - x) >= 1 || Math.abs(scrollTop - y) >= 1)
      board.tell({ x: scrollLeft, y: scrollTop });
  };

  const openMenu = (event: MouseEvent) => {
    const clip = selectForMenu(hand, event.nativeEvent);
    if (!clip) return;
    event.preventDefault();
    setMenu({ x: event.clientX, y: event.clientY, clip });
  };

  return (
    <>
      <div
        className="kv-tracks"
        ref={scroller}
        onScroll={scroll}
        onPointerDown={(event) => pressTracks(hand, lanes.current!, event.nativeEvent)}
        onContextMenu={openMenu}
        onDoubleClick={(event) => doubleClick(hand, lanes.current!, event.nativeEvent)}
      >
        <output className="now" title="Playhead" ref={corner}>
          <Now />
        </output>
        <Ruler />
        <Heads />
        <Lanes ref={lanes} />
      </div>
      <ScrollKeeper scroller={scroller} stands={stands} />
      {menu && <ClipMenu {...menu} close={() => setMenu(null)} />}
    </>
  );
}

function Now() {
  const { player } = useKivo();
  const fps = useProject((project) => project.fps);
  return useSlice(player.playhead, (frame) => formatTimecode(Math.round(frame), fps));
}

interface ScrollKeeperProps {
  readonly scroller: React.RefObject<HTMLDivElement | null>;
  /** Where the element was last seen: asking it lays out the page, which takes long when forty tracks have come. */
  readonly stands: React.RefObject<{ x: number; y: number }>;
}

/** Scrolls the element to where the view was moved, once the lanes have their new size. */
function ScrollKeeper({ scroller, stands }: ScrollKeeperProps) {
  const [x, y] = useView((view) => [view.x, view.y, view.ppf]);
  useLayoutEffect(() => {
    const element = scroller.current!;
    const last = stands.current;
    if (Math.abs(last.x - x) < 1 && Math.abs(last.y - y) < 1) return;
    element.scrollLeft = x;
    element.scrollTop = y;
    stands.current = { x: element.scrollLeft, y: element.scrollTop };
  });
  return null;
}
