import './switch.css';
import type { SwitchProps } from 'react-native';
import { Switch as WebSwitch } from 'react-native-web';
import { isolatedPressProps } from './isolatedPress';

type WebProps = SwitchProps & { activeThumbColor?: SwitchProps['thumbColor'] };

/** A switch whose `thumbColor` applies to both states. react-native-web only uses it while the switch is off. */
export function Switch(props: WebProps) {
  const webProps: WebProps = {
    activeThumbColor: props.thumbColor,
    dataSet: { switch: '' },
    ...isolatedPressProps,
    ...props,
  };
  return <WebSwitch {...webProps} />;
}
