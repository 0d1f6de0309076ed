export const NO_ASSIST_VIDEO = 'NO_ASS_VIDEO'

/** It has been asked for and is on its way. */
export const isUploading = (status?: string | null) => status === 'WAIT_ASS_VIDEO' || status === 'REMOTE_MERGE_ING'

export const assistButtonText = (status?: string) =>
  status === NO_ASSIST_VIDEO ? '无辅助视频' : isUploading(status) ? '辅助视频上传中' : '查看辅助视频'
