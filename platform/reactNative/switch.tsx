import './switch.css';
import type { SwitchProps } from 'react-native';
import { Switch as WebSwitch } from 'react-native-web';
import { isolatedPressProps } from './isolatedPress';

type WebProps = SwitchProps & { activeThumbColor?: SwitchProps['thumbColor'] };

/** In a browser `thumbColor` alone would colour only the thumb of a switch that is off. */
export function Switch(props: WebProps) {
  const web: WebProps = {
    activeThumbColor: props.thumbColor,
    dataSet: { switch: '' },
    ...isolatedPressProps,
    ...props,
  };
  return <WebSwitch {...web} />;
}
