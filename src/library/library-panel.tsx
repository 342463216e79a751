import type { ReactNode, Ref } from "react";
import { useEditor } from "../canvas/editor/use-editor.ts";
import { Icon, IconButton, type IconName } from "../kit/index.ts";
import "./library-panel.css";

interface LibraryPanelProps {
  readonly title: string;
  readonly icon: IconName;
  /** Stays while the rest scrolls */
  readonly head?: ReactNode;
  readonly foot?: ReactNode;
  readonly body?: Ref<HTMLDivElement>;
  readonly children: ReactNode;
}

/** The frame that the library's tabs share. */
export function LibraryPanel({ title, icon, head, foot, body, children }: LibraryPanelProps) {
  const editor = useEditor();
  return (
    <section className="vm3-library" aria-label="Library">
      <header>
        <Icon name={icon} size={16} />
        <b>{title}</b>
        <IconButton
          small
          icon="close"
          label="Close library"
          onClick={() => editor.patch({ sidePanel: null })}
        />
      </header>
      {head && <div className="vm3-library-head">{head}</div>}
      <div className="vm3-library-body vm3-scroller" ref={body}>
        {children}
      </div>
      {foot}
    </section>
  );
}
