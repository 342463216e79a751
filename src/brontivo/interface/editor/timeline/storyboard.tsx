import { keysText } from "../../../../base/platform.ts";
import { libraryFileURL } from "../../../../bridge/scene-files.ts";
import { Icon, leaveByKey } from "../../../../kit/index.ts";
import { touchScene } from "../../../model/operations/touch.ts";
import type { SceneDocument, StoryboardFrame } from "../../../model/records/index.ts";
import { useEditor, useScene } from "../context.ts";

type Change = (frames: readonly StoryboardFrame[]) => readonly StoryboardFrame[];

const changeFrames =
  (change: Change) =>
  (scene: SceneDocument): SceneDocument =>
    touchScene({ ...scene, storyboard: change(scene.storyboard) });

/** The kept frames in the order in which they were taken */
export function Storyboard() {
  const { change, history } = useEditor();
  const frames = useScene(({ storyboard }) => storyboard);
  if (!frames.length)
    return (
      <p className="empty">
        Capture frames from a camera ({keysText("⇧C")}) to build a storyboard. They're saved in Documents ›
        Brontivo › Frames.
      </p>
    );
  const write = (id: string, caption: string) => {
    const next = changeFrames((now) => now.map((frame) => (frame.id === id ? { ...frame, caption } : frame)));
    history.commit(next(history.doc), `cap:${id}`, "Caption");
  };
  return (
    <ol className="board">
      {frames.map(({ id, thumbnailFile, caption, cameraName }, index) => (
        <li key={id}>
          <img src={libraryFileURL(thumbnailFile)} alt={caption || cameraName} />
          <label>
            {index + 1}
            <input
              aria-label="Caption"
              value={caption}
              placeholder={cameraName || "Caption"}
              onChange={({ currentTarget }) => write(id, currentTarget.value)}
              onKeyDown={leaveByKey}
            />
          </label>
          <button
            type="button"
            title="Remove frame"
            aria-label="Remove frame"
            onClick={() =>
              change(
                changeFrames((now) => now.filter((frame) => frame.id !== id)),
                "Remove frame",
              )
            }
          >
            <Icon name="close" size={12} />
          </button>
        </li>
      ))}
    </ol>
  );
}
