/** The button that plays and pauses a simulation. */
import './play-pause-icon-view.css';
import type { SimulationModel } from '#graphing-calc/models/simulation';
import { alert } from '#lib/aria';
import { Class } from '#lmrview';
import type GraphingController from '#main/controller';
import { manageFocusHelper } from '#main/manage-focus-helper';
import type { TapEvent } from '#touchtracking';
import { CircularIconView } from './circular-icon-view';

interface SimulationIconProps {
  controller: () => GraphingController;
  model: () => SimulationModel;
}

export class SimulationIconView extends Class<SimulationIconProps> {
  controller!: GraphingController;
  model!: SimulationModel;
  id!: string;

  override init() {
    this.controller = this.props.controller();
    this.model = this.props.model();
    this.id = this.model.id;
  }

  template() {
    const { controller, id } = this;
    return (
      <div class="lmr-expression-icon-container">
        <div class="lmr-play-pause-icon-view">
          <div
            class="lmr-circular-icon-container"
            role="button"
            tabindex="0"
            aria-label={() => this.getAriaLabel()}
            onTap={(event) => this._onTap(event)}
            manageFocus={this.const(
              manageFocusHelper({ controller, location: { type: 'simulation-icon', id } }),
            )}
          >
            <CircularIconView
              iconType={() => this.getIconType()}
              whiteIcon={() => this._isOnSelectionColor()}
            />
          </div>
        </div>
      </div>
    );
  }

  getIconType(): 'pause' | 'play' {
    return this.model.isPlaying ? 'pause' : 'play';
  }

  getAriaLabel(): string {
    return this.controller.s(`graphing-calculator-narration-${this.getIconType()}-simulation`);
  }

  private _isOnSelectionColor(): boolean {
    const { controller, id } = this;
    const isSelected = controller.isItemSelected(id) && !controller.isInEditListMode();
    return isSelected || controller.isItemBeingDragged(id);
  }

  private _onTap(event: TapEvent) {
    if (!event.wasHandled('dragdrop')) this.toggleIsPlaying();
  }

  toggleIsPlaying() {
    const { controller, id } = this;
    const isPlaying = !this.model.isPlaying;
    controller.dispatch({ type: 'set-simulation-isplaying', id, isPlaying });
    const state = isPlaying ? 'playing' : 'paused';
    alert(controller.s(`graphing-calculator-narration-simulation-${state}`));
  }
}
