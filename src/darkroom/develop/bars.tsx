/*
 * Draws the Develop toolbar, which gives way to the crop toolbar for as long as the view state
 * holds a crop. The controls read the desk's view store and patch it, and are drawn again from the
 * result. Undo, Redo and the main Reset act on the photo's development instead. In the crop
 * toolbar a change makes a whole new frame out of the current one and puts it into the view state;
 * the edits get it when closeCrop(true) runs.
 */
import { type ComponentProps, useRef } from "react";
import { keysText } from "../../base/platform.ts";
import {
  Button,
  IconButton,
  SegmentedControl,
  Select,
  Slider,
  usePageNarrowerThan,
  useSlice,
} from "../../kit/index.ts";
import { identityCrop, type PhotoCrop } from "../../photo/edits/crop.ts";
import {
  type CropWork,
  cropAspects,
  straightened,
  straightenValue,
  turned,
  withAspect,
} from "./crop-frame.ts";
import { paintedMask, useDesk, useDeskState, useEdits } from "./desk.ts";

/**
 * The values are those of DeskState's zoom. As literals they can go straight from the control into
 * view.patch.
 */
const zooms = [
  { value: "fit", label: "Fit" },
  { value: "1:1", label: "1:1", title: "One photo pixel per screen pixel — for checking focus (Z)" },
] as const;

interface DevelopBarProps {
  /** How many other photos are selected */
  readonly others: number;
  /**
   * Carries no edits: the choice of what to copy is made after the press.
   */
  readonly onSync: () => void;
}

export function DevelopBar({ others, onSync }: DevelopBarProps) {
  const desk = useDesk();
  const { view, development } = desk;
  // Takes the whole view state, so a change to any of it draws the toolbar again.
  const state = useDeskState((all) => all);
  const edits = useEdits();
  // The place in the list of steps and its length shut off Undo and Redo at the ends: with three
  // steps, index 0 has nothing to undo and index 2 nothing to redo.
  const [index, count] = useSlice(development, (steps) => [steps.index, steps.steps.length]);
  // With the brush picked and no mask drawn yet, isPainting is true while active is undefined: the
  // brush size shows, the overlay button doesn't.
  const { active, isPainting } = paintedMask(state, edits);
  // Runs on release and also when the pointer leaves the button, else a press that slides off it
  // would leave the original showing.
  const showNow = () => view.patch({ original: false });
  if (state.crop) return <CropBar work={state.crop} />;
  return (
    <div className="develop-bar vm3-lined-bar" role="toolbar" aria-label="Develop">
      <SegmentedControl
        label="Zoom"
        value={state.zoom}
        options={zooms}
        onChange={(zoom) => view.patch({ zoom })}
      />
      <BarButton icon="crop" label="Crop" title="Crop & straighten (R)" onClick={desk.openCrop} />
      <BarButton
        icon="compare"
        label="Before | After"
        title="Before / after split (Y)"
        pressed={state.split !== null}
        onClick={desk.toggleSplit}
      />
      <BarButton
        icon="eye"
        label="Original"
        title="Hold to see the original (\)"
        onPointerDown={() => view.patch({ original: true })}
        onPointerUp={showNow}
        onPointerLeave={showNow}
      />
      {active && (
        <BarButton
          icon="persona-photo"
          label="Mask overlay"
          title="Show the mask (O)"
          pressed={state.overlay}
          onClick={() => view.patch({ overlay: !state.overlay })}
        />
      )}
      {isPainting && (
        <div className="brush">
          <Slider
            label="Brush"
            min={1}
            max={40}
            value={state.brush}
            onChange={(brush) => view.patch({ brush })}
          />
        </div>
      )}
      <span className="vm3-grow" />
      <div className="steps">
        <IconButton
          icon="undo"
          label="Undo"
          keys={keysText("⌘Z")}
          disabled={index === 0}
          onClick={development.undo}
        />
        <IconButton
          icon="redo"
          label="Redo"
          keys={keysText("⇧⌘Z")}
          disabled={index === count - 1}
          onClick={development.redo}
        />
      </div>
      <Button kind="quiet" disabled={!edits} onClick={desk.reset}>
        Reset
      </Button>
      {others > 0 && (
        <Button
          kind="primary"
          icon="copy"
          title="Choose which edits to copy onto the other selected photos"
          onClick={onSync}
        >
          {`Sync to ${others} more…`}
        </Button>
      )}
    </div>
  );
}

/**
 * Children are left out because the label takes their place, and it may be hidden.
 */
interface BarButtonProps extends Omit<ComponentProps<typeof Button>, "children"> {
  readonly label: string;
  readonly pressed?: boolean;
}

/** Page pixels under which the icons have to do */
const roomy = 1440;

/**
 * On a narrow page the text goes but aria-label still names the button. An undefined pressed
 * leaves out aria-pressed, so a plain button isn't announced as a toggle. The rest is spread last,
 * so a className passed in would replace "active".
 */
function BarButton({ label, pressed, ...rest }: BarButtonProps) {
  const narrow = usePageNarrowerThan(roomy);
  return (
    <Button
      kind="quiet"
      className={pressed ? "active" : ""}
      aria-label={label}
      aria-pressed={pressed}
      {...rest}
    >
      {!narrow && label}
    </Button>
  );
}

const aspects = cropAspects.map(({ id, label }) => ({ value: id, label }));

function CropBar({ work }: { readonly work: CropWork }) {
  const { photo, view, closeCrop } = useDesk();
  const { crop, aspect } = work;
  /** A drag goes from the frame that it began with: on its way it may have been smaller. */
  const start = useRef<PhotoCrop | null>(null);
  // Replaces the frame and its aspect together, so the list and the shape can't drift apart.
  const set = (next: CropWork) => view.patch({ crop: next });
  return (
    <div className="develop-bar vm3-lined-bar" role="toolbar" aria-label="Crop">
      <div className="aspect">
        <Select
          showLabel
          label="Aspect"
          value={aspect}
          options={aspects}
          onChange={(id) => set(withAspect(work, id, photo))}
        />
      </div>
      <div className="straighten">
        <Slider
          label="Straighten"
          min={-45}
          max={45}
          step={0.1}
          centre={0}
          value={straightenValue(crop)}
          format={(value) => `${value.toFixed(1)}°`}
          onStart={() => {
            // Straightening shrinks the frame to fit the photo. Worked out from this one, a drag
            // to 30° and back to 0° gives the first frame again, not the shrunken one.
            start.current = crop;
          }}
          onEnd={() => {
            // Cleared so that a change without a drag goes from the current crop and not from an
            // old one.
            start.current = null;
          }}
          onChange={(value) => set({ aspect, crop: straightened(start.current ?? crop, value, photo) })}
        />
      </div>
      <div className="steps">
        <IconButton
          icon="turn-left"
          label="Turn left"
          title="Turn left 90°"
          onClick={() => set(turned(work, photo, -1))}
        />
        <IconButton
          icon="turn-right"
          label="Turn right"
          title="Turn right 90°"
          onClick={() => set(turned(work, photo, 1))}
        />
      </div>
      <Button kind="quiet" onClick={() => set({ aspect: "free", crop: identityCrop })}>
        Reset
      </Button>
      <span className="vm3-grow" />
      <Button onClick={() => closeCrop(false)}>Cancel</Button>
      <Button kind="primary" onClick={() => closeCrop(true)}>
        Done
      </Button>
    </div>
  );
}
