import { createRoot } from "react-dom/client";
import "../kit/tokens.css";
import { startText } from "../render/text/start.ts";
import "./page.css";

void startText();
createRoot(document.getElementById("root")!).render(<h1>Vemble</h1>);
