/*
 * Hosts the film editor and links it to the app around it. One session lives as long as the
 * component, and its editor slice decides between landing screen and shell, and between the two
 * sets of commands. Title and menus are reported through callbacks, while the host asks about
 * unsaved work, saves and opens through the ref handle, which looks at the session at the time of
 * the call.
 */
import { type ComponentType, useEffect, useImperativeHandle, useState } from "react";
import { buildMenus } from "../../commands/build-menus.ts";
import type { HostedAppProps } from "../../commands/hosted-app.ts";
import { listenToKeys } from "../../commands/keys/keyboard.ts";
import "../../kit/icons/app-icons.ts";
import { useSlice } from "../../kit/index.ts";
import { startText } from "../../render/text/start.ts";
import { kivoCommands, startCommands } from "./commands/kivo-commands.ts";
import type { EditorShellProps } from "./frame/editor-shell.tsx";
import { LandingScreen } from "./landing/landing-screen.tsx";
import { fileDrops } from "./project/file-drops.ts";
import { createSession, nameOf } from "./project/session.ts";
import "./kivo-app.css";

/**
 * Loaded on demand, which keeps the editor out of the first load. A module is evaluated once, so
 * fetching early also serves the session's later call of fetchEditor.
 */
const fetchShell = () => import("./frame/editor-shell.tsx").then((module) => module.EditorShell);
const fetchEditor = () => import("./editor/create-editor.ts").then((module) => module.createEditor);

/** The film editor: its start page, or the project that is open */
export function KivoApp({ ref, active, mac, onTitle, onMenus, onReport }: HostedAppProps) {
  // The initializer runs on mount only; a plain call would make a new session at each render.
  const [session] = useState(() => createSession(fetchEditor, onReport));
  const [Shell, setShell] = useState<ComponentType<EditorShellProps> | null>(null);
  const editor = useSlice(session.editor, (open) => open);

  // The engine is fetched while one looks at the start page.
  useEffect(() => {
    startText().catch(console.error);
    void fetchEditor();
    // Wrapped in a function, because a setter calls any function it is given: the bare component
    // would be run as an updater.
    void fetchShell().then((shell) => setShell(() => shell));
    return session.dispose;
  }, [session]);

  useEffect(() => {
    if (!editor) {
      onTitle("Vemble's Kivo", false);
      onMenus(() => buildMenus(startCommands, session));
      return;
    }
    const { history, state } = editor;
    const tell = () => {
      onTitle(nameOf(history.doc), !history.isSaved);
      onMenus(() => buildMenus(kivoCommands, editor));
    };
    // Told once right away, so that title and menus needn't wait for the first change.
    tell();
    // The menus show which page is in front.
    const stop = [history.subscribe(tell), state.subscribe(tell)];
    return () => {
      for (const each of stop) each();
    };
  }, [session, editor, onTitle, onMenus]);

  useEffect(() => {
    // The start page's keys are heard only while Kivo is in front and no project is open; what
    // listenToKeys returns serves as the cleanup.
    if (active && !editor) return listenToKeys(startCommands, session, { hears: () => true });
  }, [session, active, editor]);

  useImperativeHandle(
    ref,
    () => ({
      // Without an editor the comparison is undefined === false, so nothing counts as unsaved.
      dirty: () => session.editor.get()?.history.isSaved === false,
      title: () => nameOf(session.editor.get()?.history.doc),
      // With no project open there is nothing to ask, and the answer is true.
      mayEndWork: async () => (await session.editor.get()?.delivery.mayEnd()) ?? true,
      save: session.saveWhole,
      discard: session.discard,
      keep: session.keep,
      rest: () => session.editor.get()?.rest(),
      open: async ({ path, data }) => session.openText(await data.text(), path),
      takeDesign: async (design) => {
        const { animateDesign } = await import("./bins/designs/animate-design.ts");
        await animateDesign(session, design);
      },
    }),
    [session],
  );

  // An open editor still shows the landing screen until the shell has loaded. The key makes
  // another editor mount a fresh shell, without state from the last one.
  return (
    <div className="kv-app" {...fileDrops(session)}>
      {editor && Shell ? (
        <Shell key={editor.key} editor={editor} active={active} mac={mac} />
      ) : (
        <LandingScreen session={session} />
      )}
    </div>
  );
}
