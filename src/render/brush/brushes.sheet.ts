/*
 * Shows each brush preset as two previews on one sheet, all sharing one image cache.
 */
import type { Sample } from "../../../tests/sheet/sample.ts";
import { brushPresets } from "../../design/brushes/brush-presets.ts";
import { ImageCache } from "../image-cache.ts";
import { renderBrushPreview } from "./stroke.ts";

const images = new ImageCache();

/** Every brush that comes with the studio, in ink on paper, thin and broad. */
const samples: readonly Sample[] = brushPresets.map((preset) => ({
  name: preset.name,
  width: 420,
  height: 150,
  draw: (canvas) => {
    const context = canvas.getContext("2d")!;
    context.fillStyle = "#faf6ee";
    context.fillRect(0, 0, 420, 150);
    context.drawImage(renderBrushPreview(preset, "#25506a", 420, 100, images), 0, 0);
    // This strip covers rows 95 to 144, so it overlaps the last five rows of the 100 high preview
    // above it.
    context.drawImage(renderBrushPreview(preset, "#a8433a", 420, 50, images, 9), 0, 95);
  },
}));

export default samples;
