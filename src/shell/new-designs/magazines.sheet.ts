import { magazineTemplates } from "../../design/magazines.ts";
import { createStarterDocument, presetOfTemplate } from "../../design/templates/starter-document.ts";
import { pageSample } from "../../render/artboard/sample-sheet.ts";

/** All pages of every magazine */
export default magazineTemplates.flatMap((template) => {
  const issue = createStarterDocument(template, presetOfTemplate(template));
  return issue.artboards.map((page) =>
    pageSample(`${template.id} ${page.name}`, () => ({ ...issue, artboards: [page] }), 0.2),
  );
});
