import { useState } from "react";
import { newSession } from "../canvas/editor/session.ts";
import { notify } from "../kit/index.ts";
import type { EditorCallbacks, EditorHost } from "./editor-host.ts";
import { EditorWorkspace } from "./editor-workspace.tsx";
import { sampleCover } from "./sample-cover.ts";

const nothing = () => undefined;

/**
 * The host is passed apart from the callbacks, as it is merged field by field: giving only a
 * session keeps the other defaults.
 */
interface SampleProps extends Partial<Omit<EditorCallbacks, "desktop">> {
  readonly host?: Partial<EditorHost>;
}

/** The workspace without a studio around it: for trying and for tests. */
export function SampleWorkspace({ initial, host, ...rest }: SampleProps) {
  // Fixed at the first render; a different initial design later has no effect.
  const [design] = useState(() => initial ?? sampleCover());
  const [session] = useState(newSession);
  return (
    <EditorWorkspace
      initial={design}
      title="The Glasshouse at Merrowick"
      projectID="sample"
      status="Saved just now"
      notify={(text) => notify(text)}
      newest={() => undefined}
      onChange={nothing}
      onSaveNow={nothing}
      onSaveFile={nothing}
      onSaveVersion={async () => undefined}
      onSaveTemplate={async () => undefined}
      onOpenDesign={nothing}
      {...rest}
      desktop={{
        platform: "linux",
        session,
        appCommands: [],
        onMenus: nothing,
        openSettings: nothing,
        importDesign: nothing,
        newDesign: nothing,
        openDesign: nothing,
        openDarkroom: nothing,
        recentFiles: [],
        openFile: nothing,
        clearRecent: nothing,
        closeDesign: nothing,
        // Reports that no copy was saved, unless the given host, spread after it, brings its own.
        saveCopy: async () => false,
        ...host,
      }}
    />
  );
}
