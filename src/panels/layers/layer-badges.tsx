import { type MouseEvent, memo } from "react";
import { hasActiveEffects } from "../../design/layer-effects.ts";
import type { Layer } from "../../design/records/index.ts";
import { Icon, type IconName } from "../../kit/index.ts";

interface LayerBadgesProps {
  readonly layer: Layer;
  /** The artboard that a smart layer shows */
  readonly shows: string | undefined;
  readonly exported: boolean;
  readonly onStyle: (event: MouseEvent) => void;
}

/** What can't be told from the picture and the name */
export const LayerBadges = memo(function LayerBadges({ layer, shows, exported, onStyle }: LayerBadgesProps) {
  const { mask, blendMode } = layer;
  return (
    <>
      {badgesOf(layer, shows).map(({ icon, text, title }) => (
        <small key={title} title={title}>
          {icon ? <Icon name={icon} size={12} title={title} /> : text}
        </small>
      ))}
      {mask && mask.enabled !== false && (mask.strokes.length > 0 || mask.ops.length > 0) && (
        <small title="Has a mask">◐</small>
      )}
      {blendMode && blendMode !== "normal" && (
        <small title={`Blend: ${blendMode}`}>{blendMode.slice(0, 3)}</small>
      )}
      {hasActiveEffects(layer) && (
        <button type="button" tabIndex={-1} title="Layer style" onClick={onStyle}>
          fx
        </button>
      )}
      {exported && (
        <small title="Marked for export">
          <Icon name="export" size={12} title="Marked for export" />
        </small>
      )}
    </>
  );
});

interface Badge {
  readonly icon?: IconName;
  readonly text?: string;
  readonly title: string;
}

function badgesOf(layer: Layer, shows: string | undefined): Badge[] {
  const badges: (Badge | false | undefined)[] = [
    layer.bind?.field !== undefined && { icon: "book", title: "Smart book block" },
    layer.smart && { icon: "artboard", title: `Smart layer — shows “${shows ?? "an artboard"}”` },
    layer.quad && { icon: "direct", title: "Perspective" },
    layer.shadeOf !== undefined && {
      icon: "shade",
      title: `${layer.shadeMode === "light" ? "Light" : "Shadow"} painted inside a shape`,
    },
    layer.blendIf && { text: "if", title: "Blend If" },
    !!layer.widthProfile?.length && { icon: "width", title: "Variable width" },
    layer.gen && { icon: "shapes", title: "Live shape — sliders in the Shapes panel" },
  ];
  return badges.filter((badge) => badge !== undefined && badge !== false);
}
