/** The base of all views that show an item or a part of one: rows, icons, footers, menus. */
import { Class } from '#lmrview';
import type GraphingController from '#main/controller';

export interface ItemPartProps<Model> {
  controller: () => GraphingController;
  model: () => Model;
}

export abstract class ItemPartView<
  Model extends { readonly id: string },
  MoreProps extends object = object,
> extends Class<ItemPartProps<Model> & MoreProps> {
  controller!: GraphingController;
  model!: Model;
  id!: string;

  override init() {
    this.controller = this.props.controller();
    this.model = this.props.model();
    this.id = this.model.id;
  }

  /** A text in the language of the user. */
  protected say(message: string): () => string {
    return () => this.controller.s(message);
  }
}
