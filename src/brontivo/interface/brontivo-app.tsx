import { useCallback, useEffect, useImperativeHandle, useRef, useState } from "react";
import { errorText } from "../../base/error-text.ts";
import { desktop } from "../../bridge/desktop.ts";
import type { HostedAppProps } from "../../commands/hosted-app.ts";
import "../../kit/icons/app-icons.ts";
import { ask, notify } from "../../kit/index.ts";
import { createEditor, type LivingEditor, type OpenedScene } from "./editor/create-editor.ts";
import { openScenePath, openSceneText } from "./library/open-scene.ts";
import { SceneLibrary } from "./library/scene-library.tsx";

/** The engine is fetched while one looks for a scene. */
type EditorParts = typeof import("./editor/scene-editor.tsx");

/** Milliseconds after which a hidden library gives the stage back that it keeps ready */
const patience = 60_000;

/** The 3D scenes: their library, or the one that is open */
export function BrontivoApp({ ref, active, onTitle }: HostedAppProps) {
  const [editor, setEditor] = useState<LivingEditor | null>(null);
  const [parts, setParts] = useState<EditorParts | null>(null);
  const warmPlace = useRef<HTMLDivElement>(null);
  const latest = useRef(editor);
  latest.current = editor;

  const show = useCallback((next: LivingEditor | null) => {
    latest.current?.dispose();
    latest.current = next;
    setEditor(next);
  }, []);

  /** False when the user stays, with a film that is being exported or a scene that can't be saved. */
  const leave = useCallback(async () => {
    const left = latest.current;
    if (left && !(await mayEndFilm(left))) return false;
    if (!left || (await left.save()) || (await leavesUnsaved(left))) {
      if (latest.current === left) show(null);
      return true;
    }
    return false;
  }, [show]);

  const open = useCallback(
    async (scene: OpenedScene) => {
      if (await leave()) show(createEditor(scene));
    },
    [leave, show],
  );

  useEffect(() => {
    import("./editor/scene-editor.tsx").then(setParts, (error) =>
      notify(errorText(error, "The scene editor couldn't be fetched."), "error"),
    );
    return () => latest.current?.dispose();
  }, []);

  useEffect(() => {
    if (!parts || editor) return;
    if (active) return void parts.warmStage(warmPlace.current!);
    const rest = setTimeout(parts.dropSpareStage, patience);
    return () => clearTimeout(rest);
  }, [parts, editor, active]);

  // The open scene gives its stage back in the same moment.
  useEffect(() => {
    if (parts) return () => void setTimeout(parts.dropSpareStage);
  }, [parts]);

  useEffect(() => {
    if (!editor) return onTitle("Brontivo", false);
    const tell = () => onTitle(editor.history.doc.title, editor.saver.status.get() !== "saved");
    tell();
    const stop = [editor.history.subscribe(tell), editor.saver.status.subscribe(tell)];
    return () => {
      for (const each of stop) each();
    };
  }, [editor, onTitle]);

  useImperativeHandle(
    ref,
    () => ({
      dirty: () => latest.current?.isCurrent() === false,
      title: () => latest.current?.history.doc.title ?? "Brontivo",
      save: async () => (await latest.current?.save()) ?? true,
      discard: () => latest.current?.saver.discard(),
      mayEndWork: async () => !latest.current || mayEndFilm(latest.current),
      async open({ path, data }) {
        try {
          // It may be the open scene, with changes that its file doesn't have yet.
          if (path && latest.current?.saver.path === path) await latest.current.save();
          await open(path ? await openScenePath(path) : openSceneText(await data.text(), undefined, []));
        } catch (error) {
          notify(errorText(error, "That scene couldn't be opened."), "error");
        }
      },
    }),
    [open],
  );

  /** Who double-clicks a scene means it once. */
  const openFirst = (scene: OpenedScene) => {
    if (!latest.current) void open(scene);
  };

  if (editor && parts)
    return <parts.SceneEditor key={editor.key} editor={editor} active={active} onLeave={leave} />;
  return (
    <>
      <SceneLibrary active={active} waits={editor !== null} onOpen={openFirst} />
      <div className="bv-warm" ref={warmPlace} />
    </>
  );
}

async function mayEndFilm({ state, history }: LivingEditor): Promise<boolean> {
  if (!state.get().filming) return true;
  const answer = await desktop().confirm({
    message: `A film of “${history.doc.title}” is still being exported.`,
    detail: "If you leave now, the export is stopped and leaves no file.",
    buttons: ["Keep exporting", "Stop the export"],
    defaultId: 0,
    cancelId: 0,
  });
  // It may have ended while the question stood.
  return answer === 1 || !state.get().filming;
}

async function leavesUnsaved({ history, saver }: LivingEditor): Promise<boolean> {
  const answer = await ask({
    title: `“${history.doc.title}” isn't saved`,
    text: saver.complaint,
    answers: [{ value: "leave", label: "Leave without saving", kind: "danger" }],
  });
  return answer === "leave";
}
