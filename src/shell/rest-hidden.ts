import { pictures } from "../store/pictures.ts";
import { shell } from "./shell.ts";
import { appHandle } from "./tabs/app-tabs.ts";

/** Milliseconds for which the one that was used last keeps its caches, since people go back and forth */
const patience = 120_000;

const designs = "designs";

/** Apps, and the designs as one of them, give their memory back while another is in front; the last one comes last. */
export function restHiddenApps(): void {
  /** The newest first */
  let used: readonly string[] = [designs];
  let timer: ReturnType<typeof setTimeout> | undefined;
  shell.subscribe(() => {
    const { active, apps } = shell.get();
    const shown = apps.some(({ id }) => id === active) ? active : designs;
    if (active === "home" || shown === used[0]) return;
    const [last, ...others] = used.filter((id) => id !== shown);
    used = [shown, ...used.filter((id) => id !== shown)];
    for (const id of others) rest(id);
    clearTimeout(timer);
    timer = setTimeout(() => rest(last!), patience);
  });
}

function rest(id: string): void {
  if (id === designs) pictures.rest();
  else appHandle(id)?.rest?.();
}
