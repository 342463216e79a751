import { useEffect, useRef, useState } from "react";
import { openableAccept } from "../../bridge/file-endings.ts";
import { useEditorState } from "../../canvas/editor/use-editor.ts";
import { pictureAcceptAttribute } from "../../design/picture-intake.ts";
import { ActionsDialog } from "../../panels/actions/actions-dialog.tsx";
import type { DialogProps } from "../../panels/dialogs.ts";
import type { Action, ActionStep } from "../../photo/actions/steps.ts";
import { playAction, startRecording, stopRecording } from "../commands/actions.ts";
import { pickFiles } from "../commands/place/pick-files.ts";
import { useWorkspace } from "../workspace.ts";

/** `detail`: steps that were just recorded */
export function Actions({ detail, onClose }: DialogProps) {
  const workspace = useWorkspace();
  const recording = useEditorState((state) => state.recording !== null);
  const [playing, setPlaying] = useState<string | null>(null);
  const stop = useRef<AbortController>(null);
  useEffect(() => () => stop.current?.abort(), []);

  const play = async (action: Action) => {
    stop.current = new AbortController();
    setPlaying(`Playing “${action.name}”…`);
    const isDone = await playAction(workspace, action, {
      onStep: (name) => setPlaying(`Playing “${action.name}”: ${name}`),
      signal: stop.current.signal,
    });
    setPlaying(null);
    if (isDone) onClose();
  };

  return (
    <ActionsDialog
      recording={recording}
      recorded={detail as readonly ActionStep[] | undefined}
      playing={playing}
      onRecord={() => {
        startRecording(workspace);
        onClose();
      }}
      onStop={() => stopRecording(workspace)}
      onPlay={(action) => void play(action)}
      onBatchFiles={(take) => pickFiles(`${openableAccept},${pictureAcceptAttribute}`, true, take)}
      onClose={onClose}
    />
  );
}
