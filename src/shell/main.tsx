/*
 * Starts the program: errors are recorded from the first step on, the shell starts before it is
 * drawn, and further parts are fetched last.
 */
import { createRoot } from "react-dom/client";
import { installErrorRecorder } from "../base/recent-errors.ts";
import "../kit/tokens.css";
import "./page.css";
import { fetchPartsAhead } from "./parts.ts";
import { startShell } from "./start.ts";
import { StudioShell } from "./studio-shell.tsx";

installErrorRecorder();
startShell();
createRoot(document.getElementById("root")!).render(<StudioShell />);
fetchPartsAhead();
