import { useLayoutEffect, useRef } from "react";
import { useKivo, useProject } from "../editor/context.ts";
import "./viewer.css";

/** The film as it stands at the playhead */
export function Viewer() {
  const { player } = useKivo();
  const room = useRef<HTMLDivElement>(null);
  const shape = useProject(({ width, height }) => width / height);

  useLayoutEffect(() => {
    const element = room.current!;
    element.append(player.screen);
    const fit = () => {
      const { clientWidth, clientHeight } = element;
      const width = Math.min(clientWidth, clientHeight * shape);
      player.screen.style.width = `${width}px`;
      player.screen.style.height = `${width / shape}px`;
      player.viewport = { w: width, h: width / shape };
      player.invalidate();
    };
    const watcher = new ResizeObserver(fit);
    watcher.observe(element);
    return () => {
      watcher.disconnect();
      player.screen.remove();
    };
  }, [player, shape]);

  return (
    <section aria-label="Picture">
      <div className="kv-screen" ref={room} />
    </section>
  );
}
