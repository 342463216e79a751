import { type ReactNode, useEffect, useRef, useState } from "react";
import { createWorkerPool } from "../../../../base/worker-pool.ts";
import "./look-picture.css";
import type { LookTask } from "./look-pictures.worker.ts";

const painter = createWorkerPool<LookTask, ImageBitmap>(
  () => new Worker(new URL("./look-pictures.worker.ts", import.meta.url), { type: "module" }),
  { restAfter: 5000 },
);

/** They never change: each is drawn once. */
const pictures = new Map<string, Promise<ImageBitmap | null>>();

function pictureOf(task: LookTask): Promise<ImageBitmap | null> {
  const key = `${task.kind} ${task.id}`;
  const known = pictures.get(key) ?? painter.run(task).catch(() => null);
  pictures.set(key, known);
  return known;
}

interface LookPictureProps extends LookTask {
  /** Until it is drawn, and where that can't be done */
  readonly children: ReactNode;
}

/** What a title, transition, effect or sound looks like, drawn by the engine itself once the tile is in sight */
export function LookPicture({ kind, id, children }: LookPictureProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const [drawn, setDrawn] = useState(false);
  useEffect(() => {
    let isWanted = true;
    const draw = async () => {
      const picture = await pictureOf({ kind, id });
      if (!picture || !isWanted) return;
      const { width, height } = picture;
      Object.assign(canvas.current!, { width, height });
      canvas.current!.getContext("2d")!.drawImage(picture, 0, 0);
      setDrawn(true);
    };
    const watcher = new IntersectionObserver(([{ isIntersecting }]) => {
      if (!isIntersecting) return;
      watcher.disconnect();
      void draw();
    });
    watcher.observe(canvas.current!.parentElement!);
    return () => {
      isWanted = false;
      watcher.disconnect();
    };
  }, [kind, id]);
  return (
    <>
      {!drawn && children}
      <canvas className="kv-look" ref={canvas} width={1} height={1} hidden={!drawn} />
    </>
  );
}
