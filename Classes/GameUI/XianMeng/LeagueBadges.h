#pragma once

// The NoticeManager's indexes for the red dots in the league. All of them are on the league's home screen, except
// kApplicantsBadge, which is on a tab of the members' list.
enum LeagueBadge { kMembersBadge, kApplicantsBadge, kShrineBadge, kTreeBadge, kTrialBadge };
