/*
 * Draws the playhead line and shifts it by writing its style directly whenever the playhead or the
 * view changes, so neither needs a render.
 */
import { useLayoutEffect, useRef } from "react";
import { useKivo } from "../../editor/context.ts";
import { useBoard } from "./board.ts";

/** The playhead. It moves with every picture, outside the component tree. */
export function Needle() {
  const { player } = useKivo();
  const { view } = useBoard();
  const line = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const place = () => {
      line.current!.style.translate = `${Math.round(player.playhead.frame * view.get().ppf)}px`;
    };
    // Subscribing comes after a first placing, so the line isn't painted at 0.
    place();
    const stops = [player.playhead.subscribe(place), view.subscribe(place)];
    return () => {
      for (const stop of stops) stop();
    };
  }, [player, view]);
  return <i className="needle" ref={line} />;
}
