/*
 * Asks the encoder anew when codec, size or rate changes, and stores each answer with its
 * question, so that an old answer never counts for new settings.
 */
import { useEffect, useState } from "react";
import { type ExportSettings, encoderSupported, evenSize } from "../../engine/export/settings.ts";

/** Whether this computer can make such a file; null until that is known */
export function useCanEncode({ codec, width, height, fps }: ExportSettings): boolean | null {
  // Such as "h264,1920,1080,24": while the stored answer carries another string, the hook gives
  // null.
  const asked = [codec, width, height, fps].join();
  const [answer, setAnswer] = useState<{ readonly asked: string; readonly can: boolean } | null>(null);
  useEffect(() => {
    let isOver = false;
    void encoderSupported(codec, evenSize(width), evenSize(height), fps).then(
      (can) => !isOver && setAnswer({ asked, can }),
    );
    return () => {
      isOver = true;
    };
  }, [asked, codec, width, height, fps]);
  return answer?.asked === asked ? answer.can : null;
}
