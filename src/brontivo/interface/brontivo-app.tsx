import { type ComponentType, useCallback, useEffect, useImperativeHandle, useRef, useState } from "react";
import type { HostedAppProps } from "../../commands/hosted-app.ts";
import "../../kit/icons/app-icons.ts";
import { ask } from "../../kit/index.ts";
import { createEditor, type LivingEditor, type OpenedScene } from "./editor/create-editor.ts";
import type { SceneEditorProps } from "./editor/scene-editor.tsx";
import { openSceneText } from "./library/open-scene.ts";
import { SceneLibrary } from "./library/scene-library.tsx";

const fetchEditor = () => import("./editor/scene-editor.tsx").then((module) => module.SceneEditor);

/** The 3D scenes: their library, or the one that is open */
export function BrontivoApp({ ref, active, onTitle }: HostedAppProps) {
  const [editor, setEditor] = useState<LivingEditor | null>(null);
  const [View, setView] = useState<ComponentType<SceneEditorProps> | null>(null);
  const latest = useRef(editor);
  latest.current = editor;

  const show = useCallback((next: LivingEditor | null) => {
    latest.current?.dispose();
    latest.current = next;
    setEditor(next);
  }, []);

  /** False when the user stays with a scene that can't be saved. */
  const leave = useCallback(async () => {
    const left = latest.current;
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

  // The engine is fetched while one looks for a scene.
  useEffect(() => {
    void fetchEditor().then((view) => setView(() => view));
    return () => latest.current?.dispose();
  }, []);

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
      dirty: () => latest.current?.saver.isCurrent() === false,
      title: () => latest.current?.history.doc.title ?? "Brontivo",
      save: async () => (await latest.current?.save()) ?? true,
      discard: () => latest.current?.saver.discard(),
      open: async ({ path, data }) => open(openSceneText(await data.text(), path ?? undefined, [])),
    }),
    [open],
  );

  if (!editor || !View) return <SceneLibrary active={active} waits={editor !== null} onOpen={open} />;
  return <View key={editor.history.doc.id} editor={editor} active={active} onLeave={leave} />;
}

async function leavesUnsaved({ history, saver }: LivingEditor): Promise<boolean> {
  const answer = await ask({
    title: `“${history.doc.title}” isn't saved`,
    text: saver.complaint,
    answers: [{ value: "leave", label: "Leave without saving", kind: "danger" }],
  });
  return answer === "leave";
}
