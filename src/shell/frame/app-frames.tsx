/*
 * Keeps one mounted frame for each open app and hides those that aren't in front, so that
 * switching tabs throws no app state away. Each frame hands its app a fixed set of callbacks,
 * through which the app's handle, title and menus reach the shell's tabs and menus. The app's view
 * is fetched on first use behind a waiting picture, and a failure to fetch or draw it stays inside
 * that one frame.
 */
import { Suspense, useState } from "react";
import type { HostedAppProps } from "../../commands/hosted-app.ts";
import { appByID, type StudioApp } from "../apps.ts";
import { Later } from "../later.tsx";
import { offerHomeMenus, offerMenus } from "../menus.ts";
import { openShellDialog, platformOf, useShell } from "../shell.ts";
import { connectApp, giveUpApp, nameApp } from "../tabs/app-tabs.ts";
import { WorkspaceGuard } from "./workspace-guard.tsx";
import "./app-frames.css";

/** Every open app, also while another tab shows: a film goes on rendering. */
export function AppFrames() {
  const ids = useShell(({ apps }) => apps.map(({ id }) => id));
  return ids.map((id) => <AppFrame key={id} app={appByID(id)!} />);
}

function AppFrame({ app }: { readonly app: StudioApp }) {
  const { id, name, view, picture: Picture, waiting } = app;
  const active = useShell((state) => state.active === id);
  const mac = useShell((state) => platformOf(state) === "darwin");
  // Made once per frame: React detaches and reattaches a ref callback whose identity changes, so
  // fresh closures would disconnect and connect the app at every render.
  const [calls] = useState(
    (): Omit<HostedAppProps, "active" | "mac"> => ({
      ref: (handle) => connectApp(id, handle),
      onTitle: (title, dirty) => nameApp(id, title, dirty),
      onMenus: (menus) => offerMenus(id, menus),
      onReport: () => openShellDialog("report"),
    }),
  );
  return (
    <div className="vd-app-frame" hidden={!active}>
      <WorkspaceGuard
        title={`${name} can't be shown`}
        text="All else goes on working. You can try to show it again."
        onFail={() => {
          // With home's menus offered under this id, the app no longer counts as coming, so a key
          // pressed now acts instead of being held for it.
          giveUpApp(id);
          offerHomeMenus(id);
        }}
        onRetry={view.forget}
      >
        <Suspense
          fallback={
            <p className="vd-app-waiting">
              <Picture size={90} />
              {waiting}
            </p>
          }
        >
          <Later part={view} props={{ ...calls, active, mac }} />
        </Suspense>
      </WorkspaceGuard>
    </div>
  );
}
