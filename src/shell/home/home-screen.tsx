import { keysText } from "../../base/platform.ts";
import { Icon, type IconName } from "../../kit/index.ts";
import { CrabIcon } from "../mascots/crab.tsx";
import { dropHint, otherFormats } from "../offered-formats.ts";
import { openShellDialog, useShell } from "../shell.ts";
import { openFromDialog } from "../tabs/open.ts";
import { HomeSky } from "./home-sky.tsx";
import "./home-screen.css";

export function HomeScreen() {
  const covered = useShell(({ dialog }) => dialog !== null);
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
