/** Canvases that are being painted on, shown in place of their layers' pictures. */
const live = new Map<string, HTMLCanvasElement>();

export function setLiveLayerCanvas(layerID: string, canvas: HTMLCanvasElement | null): void {
  if (canvas) live.set(layerID, canvas);
  else live.delete(layerID);
}

export const liveLayerCanvas = (layerID: string): HTMLCanvasElement | undefined => live.get(layerID);
