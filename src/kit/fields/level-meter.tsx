import { useEffect, useRef } from "react";
import { clamp } from "../../base/maths.ts";
import { useLatest } from "../feel/gesture.ts";

interface LevelMeterProps {
  /** The peak since the last picture, 0 to 1, or left and right. It is asked with every picture: give what is known. */
  readonly read: () => number | readonly [left: number, right: number];
  /** Tells when sound may begin: until then, a meter that has come to rest draws nothing. */
  readonly wake: (listener: () => void) => () => void;
  readonly stereo?: boolean;
  readonly label?: string;
  /** Pixels; the width is a channel's */
  readonly height?: number;
  readonly width?: number;
}

interface Column {
  /** Both as parts of the height */
  bar: number;
  peak: number;
  /** When the peak was reached */
  since: number;
}

/** dB of the empty and of the full column */
const [quietest, loudest] = [-60, 0];
/** Parts of the height that bar and peak sink in a second, and how long a peak stays (ms) */
const [sinking, peakSinking, peakStays] = [1.2, 0.6, 1200];
const gap = 2;
/** Where the colours change */
const marks = { high: -12, over: -3 };

/** The place of a level on the meter, 0 to 1 */
export const meterPlace = (decibels: number): number =>
  clamp((decibels - quietest) / (loudest - quietest), 0, 1);

export const heightOf = (level: number): number => (level > 0 ? meterPlace(20 * Math.log10(level)) : 0);

/** How loud it is, drawn beside the component tree */
export function LevelMeter({
  read,
  wake,
  stereo,
  label = "Level",
  height = 120,
  width = 8,
}: LevelMeterProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const latest = useLatest(read);
  const wide = stereo ? 2 * width + gap : width;

  useEffect(() => {
    const surface = canvas.current!;
    const columns: Column[] = Array.from({ length: stereo ? 2 : 1 }, () => ({ bar: 0, peak: 0, since: 0 }));
    let request = 0;
    let last = 0;
    const paint = painterOf(surface, wide, height);

    const draw = (now: number) => {
      const level = latest.current();
      const levels = typeof level === "number" ? [level, level] : level;
      const passed = last ? (now - last) / 1000 : 0;
      last = now;
      for (const [at, column] of columns.entries()) follow(column, heightOf(levels[at]!), passed, now);
      paint(columns);
      const rests = columns.every(({ bar, peak }) => bar === 0 && peak === 0);
      request = rests ? 0 : requestAnimationFrame(draw);
      if (rests) last = 0;
    };
    const start = () => {
      request ||= requestAnimationFrame(draw);
    };
    start();
    const forget = wake(start);
    return () => {
      forget();
      cancelAnimationFrame(request);
    };
  }, [stereo, wake, wide, height, latest]);

  return <canvas ref={canvas} role="img" aria-label={label} style={{ width: wide, height }} />;
}

export function follow(column: Column, target: number, passed: number, now: number): void {
  column.bar = Math.max(target, column.bar - sinking * passed, 0);
  if (column.bar >= column.peak) {
    column.peak = column.bar;
    column.since = now;
  } else if (now - column.since > peakStays) {
    column.peak = Math.max(column.bar, column.peak - peakSinking * passed);
  }
}

function painterOf(surface: HTMLCanvasElement, width: number, height: number) {
  const scale = devicePixelRatio * surface.currentCSSZoom;
  surface.width = Math.round(width * scale);
  surface.height = Math.round(height * scale);
  const context = surface.getContext("2d")!;
  context.scale(surface.width / width, surface.height / height);
  const styles = getComputedStyle(surface);
  const colour = (name: string) => styles.getPropertyValue(`--${name}`);
  const [well, peak, over] = [colour("surface-well"), colour("text-strong"), colour("level-over")];
  const scaleOfColours = context.createLinearGradient(0, height, 0, 0);
  const [high, tooLoud] = [meterPlace(marks.high), meterPlace(marks.over)];
  scaleOfColours.addColorStop(0, colour("level-low"));
  scaleOfColours.addColorStop(high, colour("level"));
  scaleOfColours.addColorStop(high, colour("level-high"));
  scaleOfColours.addColorStop(tooLoud, colour("level-high"));
  scaleOfColours.addColorStop(tooLoud, over);

  return (columns: readonly Column[]) => {
    const wide = (width - gap * (columns.length - 1)) / columns.length;
    context.clearRect(0, 0, width, height);
    for (const [at, column] of columns.entries()) {
      const left = at * (wide + gap);
      context.fillStyle = well;
      context.fillRect(left, 0, wide, height);
      context.fillStyle = scaleOfColours;
      context.fillRect(left, height * (1 - column.bar), wide, height * column.bar);
      if (!column.peak) continue;
      context.fillStyle = column.peak > 0.98 ? over : peak;
      context.fillRect(left, Math.min(height - 1, height * (1 - column.peak)), wide, 1);
    }
  };
}
