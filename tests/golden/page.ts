import { commands } from "vitest/browser";

declare module "vitest/browser" {
  interface BrowserCommands {
    matchPicture(png: string, name: string): Promise<void>;
  }
}

/** For tests in a page: compares a canvas with the kept picture of that name. */
export async function matchCanvas(canvas: HTMLCanvasElement | OffscreenCanvas, name: string): Promise<void> {
  const blob =
    canvas instanceof OffscreenCanvas
      ? await canvas.convertToBlob({ type: "image/png" })
      : await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, "image/png"));
  const bytes = new Uint8Array(await blob!.arrayBuffer());
  let text = "";
  for (let at = 0; at < bytes.length; at += 30_000)
    text += String.fromCharCode(...bytes.subarray(at, at + 30_000));
  await commands.matchPicture(btoa(text), name);
}
