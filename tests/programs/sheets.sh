#!/usr/bin/env bash
# The sheets and the assets agree: tests/programs/sheets.sh CONTENT_PROGRAM
for job in Balance Drops; do
    report=$("$1" -import $job -dryRun)
    echo "$report"
    if [[ $report != *' 0 values changed in 0 files, 0 issues' ]]; then
        echo "These numbers are kept in content/Import/Sheets: edit the sheet, then run build/content -import $job"
        exit 1
    fi
done
