/*
 * Draws the heads of the tracks, placed by the same rows that the view lays out, and turns their
 * buttons into changes of the project. To save work, a head is drawn only if its row is in view or
 * the Tab key may need it next. A head holds no copy of its track's settings: a click patches the
 * project through the editor, and the new track comes back as a prop. Just the focused track and a
 * name being typed are local state. Deleting asks first and then runs as a later change.
 */
import { memo, type ReactNode, useState } from "react";
import { confirmAction, IconButton, notify, Slider, TextField } from "../../../kit/index.ts";
import { tracksOf, updateTrack } from "../../model/operations/changes.ts";
import { deleteTrack } from "../../model/operations/cutting.ts";
import type { KivoTrack } from "../../model/records/project.ts";
import { playheadOf } from "../commands/reach.ts";
import { type KivoEditor, useEditorState, useKivo } from "../editor/context.ts";
import "./heads.css";
import { useRows, useRowsInView } from "./view/rows.ts";

/** What belongs to each track, level with its lane */
export function Heads() {
  const rows = useRows();
  const near = new Set(useRowsInView(rows));
  const target = useEditorState((state) => state.targetTrack);
  const [focused, setFocused] = useState<string>();
  const last = rows.list.length - 1;
  // It is -1 before any head has had the focus, and again once that track is gone. With 20 tracks,
  // rows 5 to 9 in view and the focus on 12, the heads 0, 5 to 9, 11 to 13 and 19 are drawn.
  const at = rows.list.findIndex(({ track }) => track.id === focused);
  // Tab finds every head, wherever the tracks are scrolled to: the first, the last, and those beside the focused one.
  const isReached = (index: number) =>
    index === 0 || index === last || (at >= 0 && Math.abs(index - at) <= 1);
  return (
    <div className="heads">
      {rows.list.map(
        (row, index) =>
          (near.has(row) || isReached(index)) && (
            <TrackHead
              key={row.track.id}
              track={row.track}
              top={row.y}
              isTarget={row.track.id === target}
              onFocus={setFocused}
            />
          ),
      )}
    </div>
  );
}

/** Lower rows have no room for the volume. */
const leastForVolume = 44;

interface TrackHeadProps {
  readonly track: KivoTrack;
  readonly top: number;
  readonly isTarget: boolean;
  /**
   * Takes the id, so that all heads can share one setter that never changes; a new function for
   * each head would defeat `memo`.
   */
  readonly onFocus: (track: string) => void;
}

const TrackHead = memo(function TrackHead({ track, top, isTarget, onFocus }: TrackHeadProps) {
  const editor = useKivo();
  const { change, gesture, state } = editor;
  // Patches this track alone, by its id in the project that the change is given; the name is
  // passed along with the change.
  const set = (patch: Partial<KivoTrack>, name: string) =>
    change((project) => updateTrack(project, track.id, patch), name);
  const isVideo = track.kind === "video";
  const letter = (text: string, title: string, isOn: boolean, toggle: () => void): ReactNode => (
    <button
      type="button"
      className={`vm3-icon-button small ${isOn ? "active" : ""}`}
      title={title}
      aria-label={title}
      aria-pressed={isOn}
      onClick={toggle}
    >
      {text}
    </button>
  );
  // React lets focus events bubble, so a button inside reports its track as well. The volume
  // slider gets the editor's gesture handlers, the ones that `hold` calls round a drag. The resize
  // strip has no handler here: its `data-height` is what a press looks for to begin the height
  // drag.
  return (
    <div
      className={`kv-head ${isTarget ? "target" : ""}`}
      style={{ top, height: track.height }}
      onFocus={() => onFocus(track.id)}
      onContextMenu={(event) => {
        // Keeps the browser's own menu away, as a right click here asks for the track's removal.
        event.preventDefault();
        void removeTrack(editor, track);
      }}
    >
      <button
        type="button"
        className="badge"
        title="Target track (where new clips go)"
        aria-pressed={isTarget}
        onClick={() => state.patch({ targetTrack: track.id })}
      >
        {isVideo ? "V" : "A"}
      </button>
      <TrackName name={track.name} onRename={(name) => set({ name }, "Rename track")} />
      {isVideo ? (
        <IconButton
          small
          size={14}
          icon={track.hidden ? "eye-off" : "eye"}
          label={track.hidden ? "Show track" : "Hide track"}
          onClick={() => set({ hidden: !track.hidden }, "Toggle track")}
        />
      ) : (
        <>
          {letter("M", "Mute", track.muted, () => set({ muted: !track.muted }, "Mute"))}
          {letter("S", "Solo", track.solo, () => set({ solo: !track.solo }, "Solo"))}
        </>
      )}
      <IconButton
        small
        size={14}
        className="lock"
        icon={track.locked ? "lock" : "unlock"}
        label={track.locked ? "Unlock" : "Lock"}
        active={track.locked}
        onClick={() => set({ locked: !track.locked }, "Lock track")}
      />
      {!isVideo && track.height >= leastForVolume && (
        <Slider
          bare
          {...gesture}
          label="Track volume"
          title={`Track volume ${track.volume.toFixed(1)} dB`}
          min={-60}
          max={12}
          step={0.5}
          value={track.volume}
          onChange={(volume) => set({ volume }, "Track volume")}
        />
      )}
      <i className="resize" data-height={track.id} />
    </div>
  );
});

interface TrackNameProps {
  readonly name: string;
  readonly onRename: (name: string) => void;
}

/** Double-click to type another one; blanks keep the old. */
function TrackName({ name, onRename }: TrackNameProps) {
  // Local to this head, and ended by the blur, whether or not the name has changed.
  const [isEdited, setEdited] = useState(false);
  if (!isEdited)
    return (
      <span className="name" title={name} onDoubleClick={() => setEdited(true)}>
        {name}
      </span>
    );
  // The old name is selected on focus, so typing replaces it. Blanks at the ends are cut off
  // before comparing: " Voice " renames to "Voice", but changes nothing if that is the name
  // already.
  return (
    <TextField
      label="Track name"
      hideLabel
      whenLeft
      autoFocus
      value={name}
      onFocus={(event) => event.currentTarget.select()}
      onBlur={() => setEdited(false)}
      onChange={(text) => text.trim() && text.trim() !== name && onRename(text.trim())}
    />
  );
}

async function removeTrack(editor: KivoEditor, track: KivoTrack): Promise<void> {
  const { history, changeLater } = editor;
  // Counted by kind and before the question, so nobody is asked about a track that has to stay:
  // with one video and three audio tracks, only the audio ones can go.
  if (tracksOf(history.doc, track.kind).length === 1) {
    notify(`The only ${track.kind} track stays.`);
    return;
  }
  const title = `Delete track ${track.name} and its clips?`;
  // The playhead is read inside the change, hence after the answer, and not as it was when the
  // question came up.
  if (await confirmAction({ title, action: "Delete", danger: true }))
    await changeLater((project) => deleteTrack(project, track.id, playheadOf(editor)), "Delete track");
}
