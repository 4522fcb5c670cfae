// The line that says when the sheet has changed since its data were read, for a window that isn't an
// `Analysis`.
#pragma once

#include "windows/notices.h"
#include "windows/readcolumns.h"

class ChangeNotice : public NoticesView {
    Q_OBJECT

public:
    ChangeNotice();

    // Those that the window shows now; none: no line. What else there is to say of them stands above it.
    void setRead(const ReadColumns &columns, const QString &remark = {});

private:
    void check();

    ReadColumns read;
    QString remark;
};
