/*
 * Lays out the timeline's buttons and its zoom slider. Some run a shared command through
 * `CommandButton`; the others are built here, because they show state or pass an argument of their
 * own. Linked selection and zoom live on the board, the selection and the open graph in the
 * editor's state, and new tracks go through `change`. The bar must stand inside `BoardScope`, or
 * `useBoard` throws.
 */
import { keysText } from "../../../base/platform.ts";
import { Button, IconButton, Slider, useSlice } from "../../../kit/index.ts";
import { addTrack } from "../../model/operations/changes.ts";
import type { TrackKind } from "../../model/records/project.ts";
import { split } from "../commands/clip-menu.ts";
import { CommandButton, useKeysOf } from "../commands/command-button.tsx";
import { rippleDelete } from "../commands/edit-menu.ts";
import { addMarker } from "../commands/mark-menu.ts";
import { snapping, timelineTools, zoomIn, zoomOut } from "../commands/tools.ts";
import { zoomToFit } from "../commands/view-menu.ts";
import { useEditorState, useKivo } from "../editor/context.ts";
import "./toolbar.css";
import { useBoard, useView } from "./view/board.ts";
import { leastZoom, mostZoom } from "./view/geometry.ts";

/** In the order of `timelineTools` */
const toolLabels = ["Select", "Blade", "Ripple trim (drag edges)", "Slip", "Hand", "Zoom"];

/** The bar above the tracks */
export function Toolbar() {
  // Labels are matched to tools by index alone: whoever adds or moves a tool in `timelineTools`
  // must do the same in `toolLabels`, or buttons get the wrong label or none.
  return (
    <div className="kv-tools">
      <span>
        {timelineTools.map(({ icon, command }, index) => (
          <CommandButton key={icon} icon={icon} command={command} label={toolLabels[index]} />
        ))}
      </span>
      <i />
      <span>
        <CommandButton icon="magnet" command={snapping} />
        <LinkedSelection />
      </span>
      <i />
      <span>
        <CommandButton icon="split" command={split} />
        <CommandButton icon="marker" command={addMarker} />
        <RippleDelete />
      </span>
      <i />
      <span>
        <AddTrack kind="video" label="Video" title="Add a video track" />
        <AddTrack kind="audio" label="Audio" title="Add an audio track" />
      </span>
      <i />
      <GraphButton />
      <div className="zoom">
        <CommandButton icon="minus" command={zoomOut} />
        <Zoom />
        <CommandButton icon="plus" command={zoomIn} />
        <CommandButton icon="expand" command={zoomToFit} />
      </div>
    </div>
  );
}

/**
 * The switch is kept on the board, not in this component, so it outlives the toolbar, and code
 * that handles presses can read the same store.
 */
function LinkedSelection() {
  const { linked } = useBoard();
  const isOn = useSlice(linked, (on) => on);
  return (
    <IconButton
      icon="link"
      label="Linked selection (audio and picture move together)"
      active={isOn}
      onClick={() => linked.set(!isOn)}
    />
  );
}

function RippleDelete() {
  const editor = useKivo();
  const keys = useKeysOf(rippleDelete);
  // An empty selection disables the button, which is why this one isn't a plain `CommandButton`; a
  // click still runs the same command.
  const isEmpty = useEditorState(({ selection }) => selection.size === 0);
  return (
    <IconButton
      icon="trash"
      label="Ripple delete"
      keys={keys && keysText(keys)}
      disabled={isEmpty}
      onClick={() => void rippleDelete.run(editor)}
    />
  );
}

function GraphButton() {
  const { state } = useKivo();
  const isOpen = useEditorState(({ graphOpen }) => graphOpen);
  return (
    <Button
      kind="quiet"
      icon="scopes"
      className={isOpen ? "active" : ""}
      aria-pressed={isOpen}
      title="Graph editor: what moves on the selected clip, as curves"
      onClick={() => state.patch({ graphOpen: !isOpen })}
    >
      Graph
    </Button>
  );
}

interface AddTrackProps {
  readonly kind: TrackKind;
  readonly label: string;
  readonly title: string;
}

/**
 * `kind` decides both which track is added and the text that goes with the change, such as "Add
 * video track"; `label` and `title` are only shown.
 */
function AddTrack({ kind, label, title }: AddTrackProps) {
  const { change } = useKivo();
  return (
    <Button
      kind="quiet"
      icon="plus"
      title={title}
      onClick={() => change((project) => addTrack(project, kind), `Add ${kind} track`)}
    >
      {label}
    </Button>
  );
}

/** Each step of the slider magnifies by as much. */
const positions = 1000;
/**
 * The natural logarithm of 40 / 0.02 = 2000, about 7.6. One of the 1000 positions therefore
 * multiplies the zoom by about 1.0076, and the middle one stands for about 0.89 pixels a frame,
 * not 20.
 */
const range = Math.log(mostZoom / leastZoom);

function Zoom() {
  const board = useBoard();
  // The inverse of what `onChange` reckons: 4 pixels a frame gives ln(200) / 7.6, position 697.
  // Rounding loses a little, as 697 leads back to about 3.998, so the exact zoom stays on the
  // board and only a move of the slider writes it. `clampZoom` on the board keeps the position
  // within 0 and 1000.
  const position = useView(({ ppf }) => Math.round((Math.log(ppf / leastZoom) / range) * positions));
  return (
    <Slider
      bare
      label="Timeline zoom"
      title="Timeline zoom"
      min={0}
      max={positions}
      value={position}
      onChange={(next) => board.setZoom(leastZoom * Math.exp((next / positions) * range))}
    />
  );
}
