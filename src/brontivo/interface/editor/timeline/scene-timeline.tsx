import { useState } from "react";
import { Button, Select, Tabs, useSlice } from "../../../../kit/index.ts";
import { easeSceneKey } from "../../../model/animation/edit-keys.ts";
import { findSceneTrack, keyUnderPlayhead, sceneTrackKind } from "../../../model/animation/tracks.ts";
import { easingOptions } from "../../../model/records/index.ts";
import { CommandButton } from "../command-button.tsx";
import { playOrPause, toStart } from "../commands.ts";
import { useEditor, useEditorState, useScene, useSelected } from "../context.ts";
import { KeyLanes } from "./key-lanes.tsx";
import { Storyboard } from "./storyboard.tsx";
import { timeText } from "./time-text.ts";
import "./timeline.css";

type TimelineTab = "keys" | "board";

/** What moves and when, and the frames that were kept: the strip under the stage */
export function SceneTimeline() {
  const isShown = useEditorState(({ timeline }) => timeline);
  const frames = useScene(({ storyboard }) => storyboard.length);
  const [tab, setTab] = useState<TimelineTab>("keys");
  if (!isShown) return null;
  return (
    <section className="bv-timeline" aria-label="Timeline">
      <div className="bar">
        <CommandButton command={toStart} icon="to-start" />
        <PlayButton />
        <TimeReadout />
        <KeyControls />
        <Tabs
          label="Timeline"
          value={tab}
          options={[
            { value: "keys", label: "Keyframes" },
            { value: "board", label: frames ? `Storyboard · ${frames}` : "Storyboard" },
          ]}
          onChange={setTab}
        />
      </div>
      {tab === "keys" ? <KeyLanes /> : <Storyboard />}
    </section>
  );
}

function PlayButton() {
  const isPlaying = useEditorState(({ playing }) => playing);
  return <CommandButton command={playOrPause} icon={isPlaying ? "pause" : "play"} />;
}

function TimeReadout() {
  const { playhead } = useEditor();
  const now = useSlice(playhead, timeText);
  const duration = useScene(({ animation }) => animation.duration);
  return (
    <output>
      {now} <small>/ {timeText(duration)}</small>
    </output>
  );
}

/** A key for what is selected, and how it goes on from there */
function KeyControls() {
  const editor = useEditor();
  const selected = useSelected();
  const kind = selected && sceneTrackKind(selected);
  const track = useScene((scene) =>
    kind ? scene.animation.tracks[findSceneTrack(scene, kind, selected.id)] : undefined,
  );
  const here = useSlice(editor.playhead, (time) => track && keyUnderPlayhead(track.keys, time));
  return (
    <>
      <Button
        kind="quiet"
        icon="keyframe"
        className={here ? "active" : ""}
        title="Add or remove a keyframe for the selection here (K)"
        disabled={!kind}
        onClick={() => selected && editor.toggleKey(selected)}
      >
        {here ? "Remove key" : "Key"}
      </Button>
      {track && here && (
        <Select
          label="Easing"
          title="How it moves to the next key"
          value={here.easing}
          options={easingOptions}
          onChange={(easing) =>
            editor.change((scene) => easeSceneKey(scene, track.id, here.id, easing), "Easing")
          }
        />
      )}
    </>
  );
}
