import { memo, useLayoutEffect, useRef } from "react";
import { hexToHsl, readColourText } from "../../base/colour.ts";
import { idle } from "../../base/idle.ts";
import { clamp } from "../../base/maths.ts";
import { useEditor, useEditorState } from "../../canvas/editor/use-editor.ts";
import { layerOutlinePath } from "../../design/layer-outline.ts";
import type { Layer, PictureRef } from "../../design/records/index.ts";
import { pathToSvgData } from "../../design/vector-path.ts";
import { Icon, isNoColour } from "../../kit/index.ts";
import { context2D, pictureSize } from "../../render/canvas.ts";
import { paintedSquares, restingLook } from "../../render/paint/painted-canvas.ts";
import type { PhotoSquares } from "../../render/paint/photo-squares.ts";
import { drawReduced } from "../../render/painted-picture.ts";
import type { PartDrawn } from "../../store/part-drawn.ts";
import type { DecodedPicture } from "../../store/pictures.ts";

interface LayerThumbProps {
  readonly layer: Layer;
  /** The artboard's id */
  readonly board: string;
  /** What a picture layer shows */
  readonly picture: PictureRef | undefined;
}

/** A small likeness of the layer. Drawn again only when the layer or its picture is another one. */
export const LayerThumb = memo(function LayerThumb({ layer, board, picture }: LayerThumbProps) {
  switch (layer.kind) {
    case "image":
      return picture ? <PictureThumb source={picture} /> : <Icon name="image" size={14} />;
    case "text":
      return <TextThumb {...layer} />;
    case "group":
      return <Icon name="folder" size={16} />;
    case "adjust":
      return <Icon name="adjust" size={16} />;
    case "brush":
      return (
        <i style={{ color: seenColour(layer.stroke) }}>
          <Icon name="brush" size={16} />
        </i>
      );
    default:
      return <OutlineThumb layer={layer} board={board} />;
  }
});

/** The colour, unless it is so dark that it would be lost in the panel; then that of other text */
function seenColour(colour: string | undefined): string | undefined {
  const hex = readColourText(colour ?? "");
  return hex && hexToHsl(hex)[2] > 0.4 ? hex : undefined;
}

const TextThumb = ({ fontFamily = "Inter", color }: Layer) => (
  <b style={{ fontFamily, color: seenColour(color) }}>Aa</b>
);

/** Sharp on screens with two dots a pixel */
const pictureSide = 48;

/** Pixels that are made smaller before anybody notices */
const quickPixels = 2_000_000;

/** `painted`: what lies over the picture */
function drawThumb(
  context: CanvasRenderingContext2D,
  picture: DecodedPicture,
  painted: PhotoSquares | null,
): void {
  const size = pictureSize(picture);
  const scale = pictureSide / Math.min(size.w, size.h);
  const [w, h] = [size.w * scale, size.h * scale];
  const place = { x: (pictureSide - w) / 2, y: (pictureSide - h) / 2, w, h };
  context.imageSmoothingQuality = "high";
  context.clearRect(0, 0, pictureSide, pictureSide);
  if (!drawReduced(context, picture, place)) context.drawImage(picture, place.x, place.y, w, h);
  painted?.drawOver(context, place);
}

const partOfThumb: PartDrawn = ({ w, h }) => pictureSide / Math.min(w, h);

function PictureThumb({ source }: { readonly source: PictureRef }) {
  const { images } = useEditor();
  useEditorState((state) => state.imagesTick);
  const painted = paintedSquares(source);
  const picture = painted?.photo ?? restingLook(source) ?? images.get(source, partOfThumb, true);
  const canvas = useRef<HTMLCanvasElement>(null);
  // A picture that is painted on keeps its canvas, but gets a new name with every stroke.
  useLayoutEffect(() => {
    if (!canvas.current || !picture) return undefined;
    const context = context2D(canvas.current);
    const small = images.small(painted?.source ?? source);
    const { w, h } = pictureSize(picture);
    const isSlow = !!painted || (!small && w * h > quickPixels);
    if (!small && !isSlow) {
      drawThumb(context, picture, null);
      return undefined;
    }
    let isWanted = true;
    const draw = async () => {
      const shown = (await small?.catch(() => null)) ?? picture;
      // The change itself needs that moment.
      if (isSlow) await idle();
      // One that was given up meanwhile has no width.
      if (isWanted && shown.width) drawThumb(context, shown, painted);
    };
    void draw();
    return () => {
      isWanted = false;
    };
  }, [images, picture, painted, source]);
  if (!picture) return <Icon name="image" size={14} />;
  return <canvas ref={canvas} width={pictureSide} height={pictureSide} />;
}

function OutlineThumb({ layer, board }: Omit<LayerThumbProps, "picture">) {
  const isPath = layer.kind === "vector";
  const tallness = useEditorState(({ doc }) => {
    const { width = 1, height = 1 } = doc.artboards.find(({ id }) => id === board) ?? {};
    return (layer.h * height) / Math.max(0.01, layer.w * width);
  });
  // Thin shapes stay visible.
  const width = clamp(100 / tallness, 8, 100);
  const height = clamp(100 * tallness, 8, 100);
  const path = isPath ? layer.path : layerOutlinePath(layer, width, height);
  if (!path) return <Icon name="shapes" size={16} />;
  const fill = isPath ? layer.fill : layer.background;
  const filled = !isNoColour(fill);
  const line = isPath ? layer.stroke : layer.borderWidth ? layer.borderColor : "none";
  const lined = !isNoColour(line);
  // It needs a light line, or it would be lost in the panel.
  const dark = !filled || !seenColour(fill);
  return (
    <svg viewBox="-6 -6 112 112" aria-hidden="true">
      <path
        d={pathToSvgData(path, width, height)}
        transform={`translate(${(100 - width) / 2} ${(100 - height) / 2})`}
        fill={filled ? fill : "none"}
        fillRule={path.fillRule}
        stroke={lined && (!dark || seenColour(line)) ? line : filled ? "var(--line-firm)" : "currentColor"}
        strokeWidth={6}
      />
    </svg>
  );
}
