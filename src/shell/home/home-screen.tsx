import { keysText } from "../../base/platform.ts";
import { Beta, Icon, type IconName } from "../../kit/index.ts";
import { CrabIcon } from "../../kit/mascots/crab.tsx";
import { offeredApps, type StudioApp } from "../apps.ts";
import { dropHint, otherFormats } from "../offered-formats.ts";
import { openShellDialog, useShell } from "../shell.ts";
import { openApp } from "../tabs/app-tabs.ts";
import { openFromDialog } from "../tabs/open.ts";
import { HomeSky } from "./home-sky.tsx";
import "./home-screen.css";

export function HomeScreen() {
  const covered = useShell(({ dialog }) => dialog !== null);
  const apps = offeredApps();
  return (
    <main className={`vd-home-screen ${covered ? "covered" : ""}`}>
      <HomeSky />
      <section className="vd-welcome">
        <CrabIcon size={112} wave />
        <p>{greeting(new Date().getHours())}</p>
        <h1>Vemble</h1>
        <Start
          primary
          icon="plus"
          label="Create new"
          keys={keysText("⌘N")}
          action={() => openShellDialog("new")}
        />
        <Start icon="folder" label="Open…" keys={keysText("⌘O")} action={() => void openFromDialog()} />
        <Start
          icon="download"
          label="Import…"
          title={otherFormats("and")}
          keys={keysText("⇧⌘I")}
          action={() => void openFromDialog("import")}
        />
        {apps.length > 0 && <hr />}
        {apps.map((app) => (
          <Door key={app.id} app={app} />
        ))}
        <p className="hint">{dropHint}</p>
      </section>
    </main>
  );
}

export function greeting(hour: number): string {
  if (hour < 5) return "Still up";
  if (hour < 12) return "Good morning";
  return hour < 18 ? "Good afternoon" : "Good evening";
}

interface StartProps {
  readonly icon: IconName;
  readonly label: string;
  readonly keys: string;
  readonly title?: string;
  readonly primary?: boolean;
  readonly action: () => void;
}

function Start({ icon, label, keys, title, primary, action }: StartProps) {
  return (
    <button
      type="button"
      className={`vm3-button ${primary ? "primary" : "quiet"}`}
      aria-label={label}
      title={title}
      onClick={action}
    >
      <Icon name={icon} size={16} />
      {label}
      <kbd>{keys}</kbd>
    </button>
  );
}

/** The way into an app */
function Door({ app: { id, name, beta, door, picture: Picture } }: { readonly app: StudioApp }) {
  return (
    <button
      type="button"
      className="vd-door"
      title={door.hint}
      aria-label={name}
      onClick={() => void openApp(id)}
    >
      <i>
        <Picture size={46} />
      </i>
      <span>
        <b>{name}</b>
        {beta && <Beta />}
        <small>{door.text}</small>
      </span>
    </button>
  );
}
