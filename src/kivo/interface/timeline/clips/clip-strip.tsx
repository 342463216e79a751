/*
 * Draws the pictures or the waveform of one clip on a canvas that covers just a stretch of it
 * around the visible part. The component passes its props after each render to an object that
 * outlives the renders and remembers what was last drawn and for which stretch. Renders, changes
 * of the view, and thumbnails or sounds that come late all lead to the same `update`, which does
 * nothing while the last drawing still holds.
 */
import { useLayoutEffect, useRef, useState } from "react";
import type { KivoClip } from "../../../model/records/clip.ts";
import type { MediaItem } from "../../../model/records/media.ts";
import { type KivoEditor, useKivo } from "../../editor/context.ts";
import { type TimelineBoard, useBoard } from "../view/board.ts";
import { drawInTurn, drawLater, dropDrawing } from "../view/in-turn.ts";
import { covers, layCanvas, type Stretch, visibleStretch, widened } from "../view/strip.ts";
import { looksSame } from "./clip-looks.ts";
import { drawFilm, type StripScale } from "./film.ts";
import { drawWaveform } from "./waveform.ts";

interface StripProps extends StripScale {
  readonly clip: KivoClip;
  readonly media: MediaItem | undefined;
  /** Pixels in the lanes */
  readonly left: number;
  readonly width: number;
}

/** The pictures or the sound of a clip, as far as they show */
export function ClipStrip(props: StripProps) {
  const editor = useKivo();
  const board = useBoard();
  const canvas = useRef<HTMLCanvasElement>(null);
  const [strip] = useState(() => createStrip(editor, board));
  // Without a dependency list this runs after every render. It stands before `listen`, so canvas
  // and props are set before a subscription can ask for a drawing.
  useLayoutEffect(() => strip.show(canvas.current!, props));
  useLayoutEffect(() => strip.listen(), [strip]);
  return <canvas ref={canvas} />;
}

/** Draws anew when the clip looks different, when it shows a part that isn't drawn yet, and when media come late. */
function createStrip({ thumbnails, sounds }: KivoEditor, { view }: TimelineBoard) {
  let canvas: HTMLCanvasElement;
  let props: StripProps;
  let drawn: { readonly props: StripProps; readonly stretch: Stretch } | null = null;
  /** Some of it wasn't there yet. */
  let waits = false;

  function update(): boolean {
    const wanted = visibleStretch(props.left, props.width, view.get());
    // `left` isn't compared by `sameStrip`: stretches count from the clip's start, so a clip that
    // merely moves keeps its drawing as long as that covers what is now in view.
    if (!wanted || (drawn && sameStrip(drawn.props, props) && covers(drawn.stretch, wanted))) return false;
    const stretch = widened(wanted, props.width);
    drawn = { props, stretch };
    waits = draw(layCanvas(canvas, stretch, props.height), stretch);
    return true;
  }

  function draw(context: CanvasRenderingContext2D, stretch: Stretch): boolean {
    const { clip, media } = props;
    if (clip.kind !== "audio") return !!media && drawFilm(context, clip, media, stretch, props, thumbnails);
    const { color, fontFamily, fontSize } = getComputedStyle(canvas);
    context.fillStyle = color;
    const peaks = media && sounds.peaksOf(media);
    if (peaks) {
      drawWaveform(context, clip, media, stretch, props, peaks);
      return false;
    }
    const isSilent = !media || sounds.status(media) === "none";
    context.font = `${fontSize} ${fontFamily}`;
    // The canvas begins at `stretch.from`, so the text stays 8 pixels from the clip's start: with
    // a stretch from 200 it is put at -192.
    context.fillText(isSilent ? "no sound" : "reading sound…", 8 - stretch.from, props.height - 8);
    return !isSilent;
  }

  const comeLate = () => {
    if (!waits) return;
    // Props and stretch may be unchanged, and `update` would then skip the drawing.
    drawn = null;
    drawLater(update);
  };

  return {
    show(element: HTMLCanvasElement, next: StripProps): void {
      canvas = element;
      props = next;
      drawInTurn(update);
    },
    listen(): () => void {
      const stops = [
        view.subscribe(() => drawInTurn(update)),
        thumbnails.onReady(comeLate),
        sounds.onChange(comeLate),
      ];
      return () => {
        for (const stop of stops) stop();
        dropDrawing(update);
      };
    },
  };
}

const sameStrip = (a: StripProps, b: StripProps): boolean =>
  a.ppf === b.ppf &&
  a.fps === b.fps &&
  a.height === b.height &&
  a.media === b.media &&
  looksSame(a.clip, b.clip);
