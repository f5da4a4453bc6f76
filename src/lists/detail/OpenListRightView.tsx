// The menu of a list's page. A dot tells the list's creator that somebody would like to join.
import { MemberStatus, useMembers } from '#lists/listMembers.ts';
import { usePureTaskList } from '#lists/listQueries.ts';
import { MoreButton } from '#services/home/NavBarBatchEdit.tsx';
import { useUser } from '#services/useStores.ts';
import { PopMenuItem } from '#ui/menus/PopMenuCard.tsx';
import css from './OpenListRightView.module.css';

interface OpenListRightViewProps {
  eid: string;
  /** Opens the manage-list sheet. */
  onPressMore: () => void;
}

export function OpenListRightView({ eid, onPressMore }: OpenListRightViewProps) {
  const hasApplicants = useMembers(eid).some(({ status }) => status === MemberStatus.Applicant);
  const isCreator = usePureTaskList(eid).pureTaskList?.createdBy?._id === useUser()._id;
  const badge = isCreator && hasApplicants && <TipsBadge />;
  return (
    <MoreButton
      badge={badge}
      renderItems={() => <PopMenuItem title="管理清单" badge={badge} onPress={onPressMore} />}
    />
  );
}

const TipsBadge = () => <span className={css.badge} role="img" aria-label="有人申请加入" />;
