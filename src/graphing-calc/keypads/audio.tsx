/** The keypad of the audio trace: hear a curve, move along it and have it described. */
import './audio.css';
import { audioSpeedOptions } from '#graphing/audiograph';
import { KeypadButton } from '#keypad/btn';
import { Keypad } from '#keypad/keypad';
import { type AudioTraceCommand, type KeyName, view } from '#keypad/keys';
import { Tooltip } from '#lib/tooltip';
import { If, IfElse, type LMRElement, type LMRView } from '#lmrview';
import type GraphingController from '#main/controller';
import { Localize } from '#shared/lmrviews/localize';
import { LMRViewGraphing } from './lmrview-graphing';

/**
 * What getAudioGraph returns without the empty case, which renderKey sorts out before it asks a
 * key's condition.
 */
type AudioGraph = NonNullable<ReturnType<GraphingController['getAudioGraph']>>;

/**
 * The highest valid speed index. With five speeds it is 4, and there speed-up is disabled.
 */
const LAST_SPEED = audioSpeedOptions.length - 1;

/**
 * Three columns with spacers between them: playback, navigation and descriptions. What can change
 * is passed as a function, so that a render reads it anew from the controller; a plain value would
 * stay as it was when the template ran.
 */
export class AudioTraceKeypad extends LMRViewGraphing {
  template() {
    return (
      <Keypad controller={this.props.controller}>
        <div class="lmr-audio-keypad-container">
          {this.renderPlayback()}
          <div class="lmr-audio-keypad-spacer" />
          {this.renderNavigation()}
          <div class="lmr-audio-keypad-spacer" />
          {this.renderDescriptions()}
        </div>
      </Keypad>
    );
  }

  /**
   * Has the button that starts or stops the sound, the volume, the speed and the key that leaves
   * the audio trace. The volume runs from 0 to 1 and the speed from 0 to LAST_SPEED; at either end
   * the key that would go further is disabled.
   */
  private renderPlayback() {
    const { s } = this;
    return (
      <div class="lmr-audio-keypad-column lmr-playback-column">
        {IfElse(() => this.controller.isAudioTracing(), {
          // Only one of the two buttons exists at a time, so both take the same place and each has
          // its own command.
          true: () =>
            this.renderButton('stop-graph', 'blue', [
              <i class="lmr-icon-stop" />,
              () => s('graphing-calculator-button-audio-trace-stop-graph'),
            ]),
          false: () =>
            this.renderButton('hear-graph', 'blue', [
              <i class="lmr-icon-play" />,
              () => s('graphing-calculator-button-audio-trace-hear-graph'),
            ]),
        })}
        <div class="lmr-key-nav-section">
          {this.renderKey('volume-down', ({ tonegen }) => tonegen.getAudioVolume() > 0)}
          <div class="lmr-key-nav-title" role="heading" aria-level="2">
            <div class="lmr-title">{() => s('graphing-calculator-label-audio-trace-volume')}</div>
            <div class="lmr-value">{() => this.getVolume()}</div>
          </div>
          {this.renderKey('volume-up', ({ tonegen }) => tonegen.getAudioVolume() < 1)}
        </div>
        <div class="lmr-key-nav-section">
          {this.renderKey('speed-down', (audioGraph) => audioGraph.getAudioSpeedIndex() > 0)}
          <div class="lmr-key-nav-title" role="heading" aria-level="2">
            <div class="lmr-title">{() => s('graphing-calculator-label-audio-trace-speed')}</div>
            <div class="lmr-value">{() => this.getSpeed()}</div>
          </div>
          {this.renderKey('speed-up', (audioGraph) => audioGraph.getAudioSpeedIndex() < LAST_SPEED)}
        </div>
        {view(this, 'audio-trace-off', { style: 'highlight' })}
      </div>
    );
  }

  /**
   * Three pairs of keys for points, points of interest and curves. The navigator is asked with -1
   * for the key to the left and with 1 for the one to the right, and a key is disabled if there is
   * nowhere to go in its direction.
   */
  private renderNavigation() {
    const { s } = this;
    return (
      <div class="lmr-audio-keypad-column lmr-navigation-column">
        <div class="lmr-audio-keypad-heading" role="heading" aria-level="2">
          {() => s('graphing-calculator-heading-audio-trace-navigation')}
        </div>
        <div class="lmr-key-nav-section">
          {this.renderKey('previous-point', ({ agNavigator }) => agNavigator.canMoveToPoint(-1))}
          <div class="lmr-key-nav-title">
            <div class="lmr-value">{() => s('graphing-calculator-label-audio-trace-point')}</div>
          </div>
          {this.renderKey('next-point', ({ agNavigator }) => agNavigator.canMoveToPoint(1))}
        </div>
        <div class="lmr-key-nav-section">
          {this.renderKey('previous-poi', ({ agNavigator }) => agNavigator.canMoveToPOI(-1))}
          <div class="lmr-key-nav-title">
            <Localize
              i18n={this.controller}
              key="graphing-calculator-heading-keypad-audio-trace-point-of-interest"
            >
              <div class="lmr-value">Point</div>
              <div class="lmr-title">of Interest</div>
            </Localize>
          </div>
          {this.renderKey('next-poi', ({ agNavigator }) => agNavigator.canMoveToPOI(1))}
        </div>
        <div class="lmr-key-nav-section">
          {this.renderKey('previous-curve', ({ agNavigator }) => agNavigator.canMoveToCurve(-1))}
          <div class="lmr-key-nav-title">
            <div class="lmr-value">{() => s('graphing-calculator-label-audio-trace-curve')}</div>
          </div>
          {this.renderKey('next-curve', ({ agNavigator }) => agNavigator.canMoveToCurve(1))}
        </div>
      </div>
    );
  }

  /**
   * The buttons that have a point or a curve described, with texts that depend on the width, and
   * the link to the shortcuts where the controller allows it.
   */
  private renderDescriptions() {
    const { s } = this;
    // Returns a function, so the width is looked up when the text is drawn and not when the column
    // is built. At 460 it gives the short text, at 461 the long one.
    const say = (long: string, short: string) => () => s(this.isWiderThan(460) ? long : short);
    return (
      <div class="lmr-audio-keypad-column lmr-screenreader-options">
        <div class="lmr-audio-keypad-heading" role="heading" aria-level="2">
          {say(
            'graphing-calculator-heading-audio-trace-screen-reader',
            'graphing-calculator-heading-audio-trace-describe',
          )}
          <Tooltip
            tooltip={() => s('graphing-calculator-label-audio-trace-need-screen-reader')}
            gravity="s"
            targetClickBehavior="stick"
          >
            <i class="lmr-icon-question-sign" />
          </Tooltip>
        </div>
        {(['point', 'curve'] as const).map((name) => {
          // The name makes both keys of the text as well as the command: point gives
          // describe-point for the command, and a text key whose short form has -short at its end.
          // A new name needs all three.
          const text = `graphing-calculator-button-audio-trace-describe-${name}`;
          return this.renderButton(`describe-${name}`, 'default', [say(text, `${text}-short`)]);
        })}
        <If predicate={() => this.controller.getCanShowKeyboardShortcuts()}>
          {() => this.renderShortcutsLink()}
        </If>
      </div>
    );
  }

  /**
   * This is a plain link and not a KeypadButton, so it sets lmr-command itself, by which the tests
   * find it like a key. Its limit is 700 and not the 460 of the descriptions.
   */
  private renderShortcutsLink() {
    const { s } = this;
    return (
      <div class="lmr-keypad-btn-container lmr-keypad-link">
        <a
          class="lmr-shared-dark-gray-link"
          role="link"
          lmr-command="keyboard-shortcuts"
          onTap={() => this.run('keyboard-shortcuts')}
        >
          <i class="lmr-icon-keyboard" />
          <span>
            {() =>
              this.isWiderThan(700)
                ? s('graphing-calculator-link-audio-trace-keyboard-shortcuts')
                : s('graphing-calculator-link-audio-trace-shortcuts')
            }
          </span>
        </a>
      </div>
    );
  }

  /** It is spoken by the name of its command. */
  private renderButton(
    command: AudioTraceCommand,
    style: 'blue' | 'default',
    content: (LMRElement | LMRView | (() => string))[],
  ) {
    // The command serves twice, as the name of the button and as what run sends when it is tapped.
    return (
      <KeypadButton command={command} style={style} colspan={1} onTap={() => this.run(command)}>
        {content}
      </KeypadButton>
    );
  }

  /**
   * Draws a key that is disabled as long as isEnabled says no. The condition can rely on an audio
   * graph, because it is not called without one.
   */
  private renderKey(name: KeyName, isEnabled: (audioGraph: AudioGraph) => boolean) {
    const disabled = () => {
      const audioGraph = this.controller.getAudioGraph();
      // Without an audio graph the key is disabled. The order matters, as isEnabled reads
      // properties of the graph.
      return !audioGraph || !isEnabled(audioGraph);
    };
    return view(this, name, { disabled });
  }

  /**
   * The large buttons and the shortcuts link send their commands through here; the keys drawn by
   * renderKey do not.
   */
  private run(command: AudioTraceCommand) {
    this.dispatch({ type: 'keypad/audio-trace', command });
  }

  /**
   * The volume as a whole percentage, or an empty text without an audio graph. Rounding removes
   * the noise of binary fractions: 100 * 0.07 is 7.000000000000001 and shows as 7%.
   */
  private getVolume(): string {
    const audioGraph = this.controller.getAudioGraph();
    return audioGraph ? `${Math.round(100 * audioGraph.tonegen.getAudioVolume())}%` : '';
  }

  /**
   * The audio graph holds an index, and the text belongs to the entry at that index. It must
   * therefore stay between 0 and LAST_SPEED, which the conditions of the two speed keys keep to.
   */
  private getSpeed(): string {
    const audioGraph = this.controller.getAudioGraph();
    return audioGraph ? audioSpeedOptions[audioGraph.getAudioSpeedIndex()].displayedSpeed : '';
  }

  /**
   * Strictly wider: a calculator of exactly this width counts as narrow.
   */
  private isWiderThan(width: number): boolean {
    return this.controller.getLayoutMeasurements().width > width;
  }
}
