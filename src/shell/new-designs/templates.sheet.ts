/*
 * Turns each catalogue template into a sample for the sheet, built with the template's own preset.
 */
import { createStarterDocument, presetOfTemplate } from "../../design/templates/starter-document.ts";
import { templateCatalog } from "../../design/templates/template-catalog.ts";
import { pageSample } from "../../render/artboard/sample-sheet.ts";

/** Every template of the catalogue; magazines by their covers */
export default templateCatalog.map((template) => {
  // The preset also gives the scale, for a height of 440: one 1760 high is drawn at 0.25.
  const preset = presetOfTemplate(template);
  return pageSample(template.id, () => createStarterDocument(template, preset), 440 / preset.height);
});
