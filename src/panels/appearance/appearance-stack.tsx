import { newID } from "../../base/id.ts";
import { layerBlendModes } from "../../design/blend-modes.ts";
import type { AppearanceItem } from "../../design/records/index.ts";
import {
  Button,
  ColourField,
  type GestureCalls,
  IconButton,
  SegmentedControl,
  Select,
  Slider,
} from "../../kit/index.ts";
import { moved, OrderButtons } from "../../pickers/parts/order-buttons.tsx";
import { ShareSlider } from "../../pickers/parts/share-slider.tsx";
import { blendOptions, strokeAligns } from "../../pickers/parts/texts.ts";

interface AppearanceStackProps extends GestureCalls {
  readonly items: readonly AppearanceItem[];
  readonly onChange: (items: readonly AppearanceItem[]) => void;
}

const positions = [
  { value: "below", label: "Behind" },
  { value: "above", label: "In front" },
] as const;

const blends = blendOptions(...layerBlendModes);

const newStroke = {
  kind: "stroke",
  color: "#ffffff",
  opacity: 1,
  width: 16,
  align: "outside",
  position: "below",
} as const;

const newFill = {
  kind: "fill",
  color: "#2a222d",
  opacity: 0.35,
  position: "below",
  offset: { x: 10, y: 10 },
} as const;

/** More fills and strokes, behind or in front of the layer's own */
export function AppearanceStack({ items, onChange, ...gesture }: AppearanceStackProps) {
  const add = (item: AppearanceItem) => onChange([...items, { id: newID(), ...item }]);
  return (
    <>
      {items.map((item, index) => (
        <Item
          key={item.id ?? index}
          item={item}
          onChange={(patch) => onChange(items.with(index, { ...item, ...patch }))}
          {...gesture}
        >
          <OrderButtons
            index={index}
            count={items.length}
            onMove={(to) => onChange(moved(items, index, to))}
            onRemove={() => onChange(items.toSpliced(index, 1))}
          />
        </Item>
      ))}
      <div className="vm3-chips">
        <Button kind="quiet" icon="plus" onClick={() => add(newStroke)}>
          Add stroke
        </Button>
        <Button kind="quiet" icon="plus" onClick={() => add(newFill)}>
          Add fill
        </Button>
      </div>
      {items.length === 0 && (
        <p className="vm3-hint">
          Stack more strokes and fills on this shape — like a sticker outline behind it, or an offset fill for
          a retro shadow.
        </p>
      )}
    </>
  );
}

interface ItemProps extends GestureCalls {
  readonly item: AppearanceItem;
  readonly onChange: (patch: Partial<AppearanceItem>) => void;
  readonly children: React.ReactNode;
}

function Item({ item, onChange, children, ...gesture }: ItemProps) {
  const on = item.on !== false;
  const { x, y } = item.offset ?? { x: 0, y: 0 };
  return (
    <div className={`vm3-stacked ${on ? "" : "off"}`}>
      <header>
        <IconButton
          small
          icon={on ? "eye" : "eye-off"}
          label={on ? "Hide" : "Show"}
          onClick={() => onChange({ on: !on })}
        />
        <b>{item.kind === "fill" ? "Fill" : "Stroke"}</b>
        <Select
          label="Position"
          title="Under or over the layer's own fill and stroke"
          value={item.position}
          options={positions}
          onChange={(position) => onChange({ position })}
        />
        {children}
      </header>
      <div className="vm3-two">
        <ColourField
          label="Colour"
          value={item.color ?? ""}
          // A gradient, such as that of an opened drawing, would go on hiding the colour.
          onChange={(color) => onChange({ color, ...(item.gradient && { gradient: null }) })}
          {...gesture}
        />
        <ShareSlider
          label="Opacity"
          value={item.opacity}
          onChange={(opacity) => onChange({ opacity })}
          {...gesture}
        />
        {item.kind === "stroke" ? (
          <Slider
            label="Width"
            min={0}
            max={200}
            value={item.width ?? 0}
            onChange={(width) => onChange({ width })}
            {...gesture}
          />
        ) : (
          <>
            <Slider
              label="Shift X"
              min={-200}
              max={200}
              centre={0}
              value={x}
              onChange={(next) => onChange({ offset: { x: next, y } })}
              {...gesture}
            />
            <Slider
              label="Shift Y"
              min={-200}
              max={200}
              centre={0}
              value={y}
              onChange={(next) => onChange({ offset: { x, y: next } })}
              {...gesture}
            />
          </>
        )}
        <Select
          label="Blend"
          showLabel
          value={item.blend ?? "normal"}
          options={blends}
          onChange={(blend) => onChange({ blend })}
        />
      </div>
      {item.kind === "stroke" && (
        <SegmentedControl
          label="Align"
          value={item.align ?? "center"}
          options={strokeAligns}
          onChange={(align) => onChange({ align })}
        />
      )}
    </div>
  );
}
