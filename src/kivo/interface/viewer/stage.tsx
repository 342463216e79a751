import { useLayoutEffect, useRef, useState } from "react";
import type { ReadableStore, Store } from "../../../base/store.ts";
import { useSlice } from "../../../kit/index.ts";
import type { PlayerStats } from "../../engine/player/player.ts";
import { useKivo, useProject } from "../editor/context.ts";
import { Overlays } from "./overlays/overlays.tsx";

/** The picture's place in the stage, in pixels of the page */
export interface ViewerBox {
  readonly w: number;
  readonly h: number;
  readonly left: number;
  readonly top: number;
}

/** Pixels left free on every side */
const margin = 8;

/** Fits a frame of this aspect into the stage, in its middle. */
export function fitPicture(wide: number, high: number, aspect: number): ViewerBox {
  const [across, down] = [wide - 2 * margin, high - 2 * margin];
  const byWidth = across / aspect <= down;
  const w = Math.max(40, Math.floor(byWidth ? across : down * aspect));
  const h = Math.max(24, Math.floor(byWidth ? across / aspect : down));
  return { w, h, left: Math.round((wide - w) / 2), top: Math.round((high - h) / 2) };
}

interface StageProps {
  readonly compact: boolean;
  readonly safe: boolean;
  readonly stats: Store<PlayerStats>;
}

/** The picture, and what the hand can take hold of on it */
export function Stage({ compact, safe, stats }: StageProps) {
  const { player } = useKivo();
  const stage = useRef<HTMLDivElement>(null);
  const screen = useRef<HTMLDivElement>(null);
  const aspect = useProject(({ width, height }) => width / height);
  const [box, setBox] = useState<ViewerBox>({ w: 640, h: 360, left: 0, top: 0 });

  useLayoutEffect(() => {
    const place = screen.current!;
    place.append(player.screen);
    player.onStats = stats.set;
    player.invalidate();
    return () => {
      player.onStats = () => {};
      // Another viewer may have taken it.
      if (place.contains(player.screen)) player.screen.remove();
    };
  }, [player, stats]);

  useLayoutEffect(() => {
    const element = stage.current!;
    const fit = () => {
      const { clientWidth, clientHeight, currentCSSZoom } = element;
      // Behind another tab it has no size, and keeps its picture.
      if (!clientWidth || !clientHeight) return;
      const next = fitPicture(clientWidth, clientHeight, aspect);
      setBox(next);
      player.viewport = { w: next.w * currentCSSZoom, h: next.h * currentCSSZoom };
      player.invalidate();
    };
    const watcher = new ResizeObserver(fit);
    watcher.observe(element);
    return () => watcher.disconnect();
  }, [player, aspect]);

  return (
    <div
      className="kv-stage"
      data-cinema
      ref={stage}
      onDoubleClick={() => document.fullscreenElement && void document.exitFullscreen()}
    >
      <div className="picture" style={{ left: box.left, top: box.top, width: box.w, height: box.h }}>
        <div className="screen" ref={screen} />
        {safe && <SafeAreas />}
        <Overlays box={box} compact={compact} stats={stats} />
      </div>
      <PlayedRate stats={stats} />
    </div>
  );
}

/** Action safe, title safe, and the middle */
function SafeAreas() {
  return (
    <div className="safe-areas">
      <i />
      <i />
      <b />
    </div>
  );
}

function PlayedRate({ stats }: { readonly stats: ReadableStore<PlayerStats> }) {
  const text = useSlice(stats, ({ fps, scale }) => {
    if (fps <= 0) return "";
    return `${Math.round(fps)} fps${scale < 0.99 ? ` · ${Math.round(scale * 100)}%` : ""}`;
  });
  return text && <output className="badge">{text}</output>;
}
