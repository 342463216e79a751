import { useEffect, useState } from "react";
import type { MenuItem } from "../../commands/menu-item.ts";
import type { Point } from "../../design/records/index.ts";
import { MenuAt } from "../../kit/index.ts";
import { editorContextMenu } from "../commands/context-menu.ts";
import { useWorkspace } from "../workspace.ts";

/** Opens where the board was pressed with the right button. */
export function ContextMenu() {
  const workspace = useWorkspace();
  const [open, setOpen] = useState<{ readonly at: Point; readonly items: readonly MenuItem[] } | null>(null);
  useEffect(() => {
    const { requests } = workspace.editor;
    requests.contextMenu = (at) => setOpen({ at, items: editorContextMenu(workspace) });
    return () => {
      delete requests.contextMenu;
    };
  }, [workspace]);
  return open && <MenuAt anchor={open.at} items={open.items} close={() => setOpen(null)} />;
}
