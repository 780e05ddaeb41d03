// Written by scripts/pictures/make.ts.
import _TV12_PR_01_full from './probes/TV12-PR-01-full.svg';
import _TV12_PR_01_handle from './probes/TV12-PR-01-handle.svg';
import _TV12_PR_02_full from './probes/TV12-PR-02-full.svg';
import _TV12_PR_02_handle from './probes/TV12-PR-02-handle.svg';
import _TV12_PR_03_full from './probes/TV12-PR-03-full.svg';
import _TV12_PR_03_handle from './probes/TV12-PR-03-handle.svg';
import _TV12_PRC_00_B_full from './probes/TV12-PRC-00-B-full.svg';
import _TV12_PRC_00_B_handle from './probes/TV12-PRC-00-B-handle.svg';
import _TV12_PRC_01_C446_full from './probes/TV12-PRC-01-C446-full.svg';
import _TV12_PRC_01_C446_handle from './probes/TV12-PRC-01-C446-handle.svg';
import _TV12_PRC_01_CCG1_GR_full from './probes/TV12-PRC-01-CCG1-GR-full.svg';
import _TV12_PRC_01_CCG1_GR_handle from './probes/TV12-PRC-01-CCG1-GR-handle.svg';
import _TV12_PRC_01_CCG1_full from './probes/TV12-PRC-01-CCG1-full.svg';
import _TV12_PRC_01_CCG1_handle from './probes/TV12-PRC-01-CCG1-handle.svg';
import _TV12_PRC_01_full from './probes/TV12-PRC-01-full.svg';
import _TV12_PRC_01_handle from './probes/TV12-PRC-01-handle.svg';
import _TV12_PRC_02_GR_full from './probes/TV12-PRC-02-GR-full.svg';
import _TV12_PRC_02_GR_handle from './probes/TV12-PRC-02-GR-handle.svg';
import _TV12_PRC_02_R_full from './probes/TV12-PRC-02-R-full.svg';
import _TV12_PRC_02_R_handle from './probes/TV12-PRC-02-R-handle.svg';
import _TV12_PRC_02_full from './probes/TV12-PRC-02-full.svg';
import _TV12_PRC_02_handle from './probes/TV12-PRC-02-handle.svg';
import _TV12_PRC_03_full from './probes/TV12-PRC-03-full.svg';
import _TV12_PRC_03_handle from './probes/TV12-PRC-03-handle.svg';
import _TV12_PRC_04_full from './probes/TV12-PRC-04-full.svg';
import _TV12_PRC_04_handle from './probes/TV12-PRC-04-handle.svg';
import _TV12_PRC_05_W_full from './probes/TV12-PRC-05-W-full.svg';
import _TV12_PRC_05_W_handle from './probes/TV12-PRC-05-W-handle.svg';
import _TV12_QPR_01_full from './probes/TV12-QPR-01-full.svg';
import _TV12_QPR_01_handle from './probes/TV12-QPR-01-handle.svg';
import _TV12_QPR_02_full from './probes/TV12-QPR-02-full.svg';
import _TV12_QPR_02_handle from './probes/TV12-QPR-02-handle.svg';
import _TV12_QPR_03_full from './probes/TV12-QPR-03-full.svg';
import _TV12_QPR_03_handle from './probes/TV12-QPR-03-handle.svg';
import _genericProbeHandle from './probes/genericProbeHandle.svg';
import _insertionImproperV1 from './probes/insertionImproperV1.svg';
import _insertionImproperV2 from './probes/insertionImproperV2.svg';
import _insertionImproperV3 from './probes/insertionImproperV3.svg';
import _insertionProperV1 from './probes/insertionProperV1.svg';
import _insertionProperV2 from './probes/insertionProperV2.svg';
import _insertionProperV3 from './probes/insertionProperV3.svg';
import _multiProbesAllBlack from './probes/multiProbesAllBlack.svg';
import _multiProbesColorful from './probes/multiProbesColorful.svg';
import _overheatImproperV1 from './probes/overheatImproperV1.svg';
import _overheatImproperV2 from './probes/overheatImproperV2.svg';
import _overheatImproperV3 from './probes/overheatImproperV3.svg';
import _overheatProperV1 from './probes/overheatProperV1.svg';
import _overheatProperV2 from './probes/overheatProperV2.svg';
import _overheatProperV3 from './probes/overheatProperV3.svg';
import _probeMeasurementView from './probes/probeMeasurementView.svg';
import _sideView from './probes/sideView.svg';
import _sideViewV2 from './probes/sideViewV2.svg';

export const probes = {
  'TV12-PR-01-full': _TV12_PR_01_full,
  'TV12-PR-01-handle': _TV12_PR_01_handle,
  'TV12-PR-02-full': _TV12_PR_02_full,
  'TV12-PR-02-handle': _TV12_PR_02_handle,
  'TV12-PR-03-full': _TV12_PR_03_full,
  'TV12-PR-03-handle': _TV12_PR_03_handle,
  'TV12-PRC-00-B-full': _TV12_PRC_00_B_full,
  'TV12-PRC-00-B-handle': _TV12_PRC_00_B_handle,
  'TV12-PRC-01-C446-full': _TV12_PRC_01_C446_full,
  'TV12-PRC-01-C446-handle': _TV12_PRC_01_C446_handle,
  'TV12-PRC-01-CCG1-GR-full': _TV12_PRC_01_CCG1_GR_full,
  'TV12-PRC-01-CCG1-GR-handle': _TV12_PRC_01_CCG1_GR_handle,
  'TV12-PRC-01-CCG1-full': _TV12_PRC_01_CCG1_full,
  'TV12-PRC-01-CCG1-handle': _TV12_PRC_01_CCG1_handle,
  'TV12-PRC-01-full': _TV12_PRC_01_full,
  'TV12-PRC-01-handle': _TV12_PRC_01_handle,
  'TV12-PRC-02-GR-full': _TV12_PRC_02_GR_full,
  'TV12-PRC-02-GR-handle': _TV12_PRC_02_GR_handle,
  'TV12-PRC-02-R-full': _TV12_PRC_02_R_full,
  'TV12-PRC-02-R-handle': _TV12_PRC_02_R_handle,
  'TV12-PRC-02-full': _TV12_PRC_02_full,
  'TV12-PRC-02-handle': _TV12_PRC_02_handle,
  'TV12-PRC-03-full': _TV12_PRC_03_full,
  'TV12-PRC-03-handle': _TV12_PRC_03_handle,
  'TV12-PRC-04-full': _TV12_PRC_04_full,
  'TV12-PRC-04-handle': _TV12_PRC_04_handle,
  'TV12-PRC-05-W-full': _TV12_PRC_05_W_full,
  'TV12-PRC-05-W-handle': _TV12_PRC_05_W_handle,
  'TV12-QPR-01-full': _TV12_QPR_01_full,
  'TV12-QPR-01-handle': _TV12_QPR_01_handle,
  'TV12-QPR-02-full': _TV12_QPR_02_full,
  'TV12-QPR-02-handle': _TV12_QPR_02_handle,
  'TV12-QPR-03-full': _TV12_QPR_03_full,
  'TV12-QPR-03-handle': _TV12_QPR_03_handle,
  'genericProbeHandle': _genericProbeHandle,
  'insertionImproperV1': _insertionImproperV1,
  'insertionImproperV2': _insertionImproperV2,
  'insertionImproperV3': _insertionImproperV3,
  'insertionProperV1': _insertionProperV1,
  'insertionProperV2': _insertionProperV2,
  'insertionProperV3': _insertionProperV3,
  'multiProbesAllBlack': _multiProbesAllBlack,
  'multiProbesColorful': _multiProbesColorful,
  'overheatImproperV1': _overheatImproperV1,
  'overheatImproperV2': _overheatImproperV2,
  'overheatImproperV3': _overheatImproperV3,
  'overheatProperV1': _overheatProperV1,
  'overheatProperV2': _overheatProperV2,
  'overheatProperV3': _overheatProperV3,
  'probeMeasurementView': _probeMeasurementView,
  'sideView': _sideView,
  'sideViewV2': _sideViewV2,
} as const;
