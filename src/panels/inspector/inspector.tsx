import { Fragment, useLayoutEffect, useRef } from "react";
import { useEditorState } from "../../canvas/editor/use-editor.ts";
import { PanelSection, useFinishBeforePress } from "../../kit/index.ts";
import { KindLine, kindOf } from "./kind-line.tsx";
import { type InspectorSection, inspected } from "./section.ts";
import { sections } from "./sections.ts";
import "./inspector.css";

/** Shows and edits whatever is selected: each section stands here while it applies. */
export function Inspector() {
  // A flat list, so that a drag that changes no section draws none of this anew.
  const shown = useEditorState((state) => {
    const seen = inspected(state);
    return sections
      .filter((section) => section.shows(seen))
      .flatMap((section) => [
        section,
        typeof section.title === "string" ? section.title : section.title(seen),
        section.opens?.(seen) ?? true,
      ]);
  });
  const lead = useEditorState((state) => state.sel.ids[0] ?? state.sel.boardID);
  const [, kind] = useEditorState((state) => kindOf(inspected(state)));
  const element = useRef<HTMLDivElement>(null);
  useFinishBeforePress(element);
  const first = shown[0] as InspectorSection | undefined;
  // Other sections are read from the top, unless they came by a press in here.
  useLayoutEffect(() => {
    const panel = element.current!;
    if (kind && first && !panel.contains(document.activeElement)) panel.parentElement!.scrollTop = 0;
  }, [kind, first]);
  return (
    <div className="vm3-inspector" ref={element}>
      <KindLine />
      {/* Another selection starts with fresh controls: nothing half typed goes over to it. */}
      <Fragment key={lead}>
        {Array.from({ length: shown.length / 3 }, (_, place) => {
          const [section, title, opens] = shown.slice(3 * place) as [InspectorSection, string, boolean];
          const { id, Body, Actions } = section;
          return (
            <PanelSection key={id} id={id} title={title} defaultOpen={opens} actions={Actions && <Actions />}>
              <Body />
            </PanelSection>
          );
        })}
      </Fragment>
    </div>
  );
}
