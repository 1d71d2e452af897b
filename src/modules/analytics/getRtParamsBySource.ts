const funnels = {
  'Tour install': {
    landing_name: 'Tour install',
    funnel_source: 'Tour install',
    funnel_type: 'unintentional',
    have_quiz: 'yes',
  },
};

/** What the events of a funnel tell of it. */
export const getRtParamsBySource = ({ source }: { source: keyof typeof funnels }) => funnels[source];

export const tourFunnelParams = getRtParamsBySource({ source: 'Tour install' });
