/*
 * Draws one frame of a media item on a canvas, but asks the cache for it only once the canvas has
 * come into view. One effect watches for that; the other draws at once or at a later notice from
 * the cache.
 */
import { memo, useEffect, useRef, useState } from "react";
import type { MediaItem } from "../../model/records/media.ts";
import { useKivo } from "./context.ts";

interface FilmPictureProps {
  readonly media: MediaItem;
  /** Of the film, not of a clip */
  readonly seconds: number;
}

/** A small picture of a film, taken once it has been in sight */
export const FilmPicture = memo(function FilmPicture({ media, seconds }: FilmPictureProps) {
  const { thumbnails } = useKivo();
  const canvas = useRef<HTMLCanvasElement>(null);
  // Never turns false again: scrolling away keeps the picture.
  const [seen, setSeen] = useState(false);

  useEffect(() => {
    const watcher = new IntersectionObserver(([{ isIntersecting }]) => isIntersecting && setSeen(true));
    watcher.observe(canvas.current!);
    return () => watcher.disconnect();
  }, []);

  useEffect(() => {
    if (!seen) return;
    const draw = () => {
      const picture = thumbnails.get(media, seconds);
      if (!picture) return;
      stop();
      const { width, height } = picture;
      // Before drawing, since setting the size of a canvas clears it.
      Object.assign(canvas.current!, { width, height });
      canvas.current!.getContext("2d")!.drawImage(picture, 0, 0);
    };
    // Must come before the first `draw()`, which calls `stop` when the picture is there already.
    const stop = thumbnails.onReady(draw);
    draw();
    return stop;
  }, [thumbnails, media, seconds, seen]);

  return <canvas ref={canvas} width={16} height={9} />;
});
