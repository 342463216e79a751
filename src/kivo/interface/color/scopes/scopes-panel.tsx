/*
 * Paints the player's current picture as a waveform, parade, vectorscope or histogram. While the
 * panel is mounted it holds a callback in `player.scopes`; each picture that arrives there is kept
 * and painted onto one canvas in the chosen mode. The scales are elements laid over that canvas:
 * levels for waveform and parade, hue marks for the vectorscope, none for the histogram.
 */
import { type CSSProperties, useEffect, useRef, useState } from "react";
import { Tabs } from "../../../../kit/index.ts";
import type { ScopesCallback } from "../../../engine/compositor/scope-reader.ts";
import { useKivo } from "../../editor/context.ts";
import { chroma, createScopePainter, radius, type ScopeMode } from "./scope-painter.ts";
import "./scopes.css";

const modes: readonly { readonly value: ScopeMode; readonly label: string }[] = [
  { value: "waveform", label: "Waveform" },
  { value: "parade", label: "Parade" },
  { value: "vector", label: "Vectorscope" },
  { value: "histogram", label: "Histogram" },
];

/** The shown picture as an instrument sees it */
export function ScopesPanel() {
  const { player } = useKivo();
  const [mode, choose] = useState<ScopeMode>("waveform");
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const paint = createScopePainter(canvas.current!);
    // Kept so that a change of size can repaint the same picture without waiting for the player.
    let last: Parameters<ScopesCallback> | null = null;
    const show = () => last && paint(...last, mode);
    // Pixels are read only while somebody takes them.
    player.scopes = (...picture) => {
      last = picture;
      show();
    };
    // Each change of mode starts with `last` empty, so the player is asked for a picture; nothing
    // is painted until one arrives.
    player.invalidate();
    const watcher = new ResizeObserver(show);
    watcher.observe(canvas.current!);
    return () => {
      player.scopes = null;
      watcher.disconnect();
    };
  }, [player, mode]);
  return (
    <section className="scopes" aria-label="Scopes">
      <Tabs label="Scope" value={mode} options={modes} onChange={choose} />
      <div className="scope">
        <canvas ref={canvas} />
        {(mode === "waveform" || mode === "parade") && <Levels />}
        {mode === "vector" && <Directions />}
      </div>
    </section>
  );
}

/**
 * The distance counts from the top, so level 100 sits at 0% and level 25 at 75%.
 */
const Levels = () =>
  [100, 75, 50, 25, 0].map((level) => (
    <i key={level} style={{ "--at": `${100 - level}%` } as CSSProperties}>
      {level}
    </i>
  ));

const hues = [
  ["R", 1, 0, 0],
  ["Y", 1, 1, 0],
  ["G", 0, 1, 0],
  ["C", 0, 1, 1],
  ["B", 0, 0, 1],
  ["M", 1, 0, 1],
] as const;

/** Units of the drawing from the middle to the circle */
const far = 100 * radius;
/** Where skin of any shade lies, clockwise from the right */
const skin = -2.15;
/** Broadcast colours reach so far. */
const target = 0.75;

/** The circle, the hues, and the line that skin lies on */
const Directions = () => (
  <svg viewBox="-50 -50 100 100" aria-hidden="true">
    <circle r={far} />
    <path d={`M${-far} 0H${far}M0 ${-far}V${far}`} />
    <path className="skin" d={`M0 0L${far * Math.cos(skin)} ${far * Math.sin(skin)}`} />
    {hues.map(([name, red, green, blue]) => {
      const [cb, cr] = chroma(red, green, blue);
      // A `cb` of 0.5 lands at three quarters of the radius (0.5 * 2 * 0.75). `cr` is negated
      // because y grows downwards in SVG.
      const [x, y] = [cb * 2 * far * target, -cr * 2 * far * target];
      return (
        <g key={name}>
          <rect x={x - 2} y={y - 2} width={4} height={4} />
          <text x={x + 3} y={y + 1.5}>
            {name}
          </text>
        </g>
      );
    })}
  </svg>
);
