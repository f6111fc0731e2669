import type { State } from "../protocol";
import type { Context, View } from "../view";
import { AgentView } from "./agent";
import { ButtonView, LabelView, MenuView, NavigatorView, UploadView } from "./controls";
import { DateView } from "./date";
import { GridView } from "./grid";
import { CheckView, ComboView, RadioView, TextView } from "./inputs";
import { PanelView, TabsView } from "./panels";
import { ReaderView } from "./reader";
import { DocumentView, ImageView, PicturesView, TreeView } from "./views";

const kinds: Record<string, new (state: State, context: Context) => View> = {
  agent: AgentView,
  button: ButtonView,
  check: CheckView,
  combo: ComboView,
  date: DateView,
  document: DocumentView,
  edit: TextView,
  grid: GridView,
  image: ImageView,
  label: LabelView,
  memo: TextView,
  menu: MenuView,
  navigator: NavigatorView,
  page: PanelView,
  panel: PanelView,
  pictures: PicturesView,
  radio: RadioView,
  reader: ReaderView,
  tabs: TabsView,
  tree: TreeView,
  upload: UploadView,
};

export function createView(state: State, context: Context): View {
  const Kind = kinds[state.kind];
  if (!Kind) throw new Error(`Nothing draws "${state.kind}"`);
  return new Kind(state, context);
}
