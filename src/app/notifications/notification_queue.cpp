/*
 * Keeps the game's reminders in a list that is read from the settings store and written back after
 * changes, and passes them to a device scheduler on demand. Create chooses the scheduler, and with
 * it the data type of the queue. Enqueue only adds to the list; ScheduleAll posts its entries and
 * notes the Id that each one gets, and by this Id a later cancel, an arrival or an opened reminder
 * is matched to its entry.
 */
#include "app/notifications/notification_queue.h"

#include "app/notifications/notification_schedulers.h"
#include "config/app_settings/developer_preferences.h"
#include "core/logging/debug_logger.h"
#include "engine/describe/type_builder.h"
#include "engine/loop/delayed_call.h"
#include "engine_support/prefs/keystash_object_storage.h"

namespace App::Notifications
{

using namespace Lib::Engine;

// Both data types have the same five fields, so one template serves them. Save looks for the field
// named Group in the written records, so that name must change in both places.
template <class TData>
static void DescribeData(TypeBuilder<TData>& type)
{
    type.Define({FIELD(Group), FIELD(Title), FIELD(Text), FIELD(Time), FIELD(Id)});
}

void AndroidNotificationData::Describe(TypeBuilder<AndroidNotificationData>& type) { DescribeData(type); }
void DummyNotificationData::Describe(TypeBuilder<DummyNotificationData>& type) { DescribeData(type); }

namespace
{

// The format is applied inside the check, so a muted queue doesn't build the texts.
template <class... Args>
void Tell(std::string_view format, const Args&... args)
{
    if (!Settings::DeveloperPreferences::MuteNotificationQueue)
        DEBUG_LOG(Format(format, args...));
}

template <class TData>
class KeystashNotificationStorage
{
public:
    explicit KeystashNotificationStorage(std::string key) : _keystashKey(std::move(key)) {}

    // Groups are stored by their names, not by the texts under which the device knows them.
    void Save(const std::vector<TData>& items) const
    {
        auto json = Prefs::ToStoredJson(&items, *TypePointer<std::vector<TData>>);
        // The records stand in the order of the items, so one iterator moves along with them and
        // gives each record its own group.
        for (auto item = items.begin(); auto& record : *json.AsArray())
        {
            for (auto& [name, value] : *record.AsObject())
                if (name == "Group")
                    value = Format("{0}", item->Group);
            ++item;
        }
        SettingsStore::Instance().Set(_keystashKey, WriteJson(json, JsonLayout::Compact));
        SettingsStore::Instance().Flush();
    }

    std::vector<TData> Load() const
    {
        auto items = Prefs::KeystashObjectStorage<std::vector<TData>>(_keystashKey).Load();
        // Only times of kind Utc are converted; those of another kind stay as they were read.
        for (auto& item : items)
            if (item.Time.Kind() == TimeKind::Utc)
                item.Time = item.Time.ToLocal();
        return items;
    }

private:
    const std::string _keystashKey;
};

template <class TData>
class NotificationQueue final : public IMobileNotificationQueue, public Receiver
{
public:
    using Scheduler = IMobileNotificationScheduler<TData>;

    explicit NotificationQueue(std::shared_ptr<Scheduler> scheduler)
        : _scheduler(std::move(scheduler)),
          _listening(_scheduler->OnNotificationReceived.Add({this, &NotificationQueue::OnNotificationReceived}))
    {}

    // An exception that leaves a destructor ends the process, and Dispose may write to the store,
    // so it runs under Guard.
    ~NotificationQueue() override
    {
        Guard(nullptr, [this] { Dispose(); });
    }

    void Enqueue(NotificationGroupEnum group, std::string title, std::string text, DateTime time) override
    {
        // This has to come before the strings are moved into the list.
        Tell("Created {0} notification at {1}. Title: \"{2}\"\n\n{3}\n\n.", group, time.ToText("yyyy-MM-dd HH:mm:ssZ"),
             title, text);
        // Assigns only the base part of the new entry. Its Id keeps its initial value until
        // ScheduleAll posts it.
        static_cast<ANotificationData&>(_persistentData.emplace_back()) = {group, std::move(title), std::move(text),
                                                                           time};
        MarkDirty();
    }

    void RemoveByGroup(NotificationGroupEnum group) override
    {
        // The device is told first, because the Id that the cancel needs goes away with the entry.
        for (auto& data : _persistentData)
            if (data.Group == group)
                _scheduler->CancelNotification(data);

        if (auto count = std::erase_if(_persistentData, [&](auto& data) { return data.Group == group; }))
            Tell("Removed {0} notifications of group: {1}", count, group);
        MarkDirty();
    }

    void ScheduleAll() override
    {
        if (_persistentData.empty())
            return;

        // Taken once, so that both passes judge by the same moment. At 12:00:00 the threshold is
        // 11:59:00: a reminder for 11:59:30 is still posted, one for 11:58:59 is cancelled and
        // dropped.
        const auto threshold = DateTime::Now() - TimeSpan::FromMinutes(1);
        for (auto& data : _persistentData)
        {
            // Takes back an earlier posting under the old Id, before the new Id overwrites it;
            // otherwise the reminder could appear twice.
            _scheduler->CancelNotification(data);
            if (data.Time >= threshold)
                data.Id = _scheduler->ScheduleNotification(data);
        }

        std::erase_if(_persistentData, [&](auto& data) { return data.Time < threshold; });
        MarkDirty();
        Tell("Scheduled {0} notifications.", _persistentData.size());
    }

    void StopAll() override
    {
        _scheduler->CancelAllNotifications();
        Tell("Cancelled all notifications.");
    }

    void SaveDataIfDirty() override
    {
        if (!_isDirty)
            return;

        _storage.Save(_persistentData);
        _isDirty = false;
        Tell("Saved {0} notifications to persistent storage.", _persistentData.size());
    }

    // The result points into the list, so it holds only until the list next changes.
    const ANotificationData* GetRespondedNotification() override
    {
        const auto id = _scheduler->GetRespondedNotificationId();
        const auto found = id ? Find(*id) : _persistentData.end();
        return found == _persistentData.end() ? nullptr : &*found;
    }

    // The scheduler is the process's, and serves the next queue.
    void Dispose() override
    {
        // Listening and the delayed save end first, so that neither calls a queue that is gone. A
        // second call, as from the destructor, finds nothing left to save.
        _listening.Dispose();
        _saving.Cancel();
        SaveDataIfDirty();
    }

private:
    auto Find(typename Scheduler::Id id)
    {
        return std::ranges::find_if(_persistentData, [&](auto& data) { return data.Id == id; });
    }

    void OnNotificationReceived(typename Scheduler::Id id)
    {
        const auto found = Find(id);
        if (found == _persistentData.end())
        {
            Tell("Received notification but failed to find the corresponding data!");
            return;
        }

        // before the listeners hear of it: they may change the list
        const auto group = found->Group;
        _persistentData.erase(found);
        MarkDirty();

        Tell("Received {0} notification.", group);
        NotificationReceived.Raise(group);
    }

    void MarkDirty()
    {
        // Only the change that turns the flag on asks for a save: three calls of Enqueue in one
        // frame are written once.
        if (!std::exchange(_isDirty, true))
            _saving.AtEndOfFrame({this, &NotificationQueue::SaveDataIfDirty});
    }

    const std::shared_ptr<Scheduler> _scheduler;
    // Must stay above the list, whose initial value is loaded through it; members are initialized
    // in the order of their declaration.
    const KeystashNotificationStorage<TData> _storage{NotificationQueueFactory::KEYSTASH_NOTIFICATION_KEY};
    std::vector<TData> _persistentData = _storage.Load();
    bool _isDirty = false;
    // Declared after the list, so no arrival can be handled before the stored reminders are
    // loaded.
    Subscription _listening;
    DelayedCall _saving;
};

}

// The cast gives null when the process has the dummy center. The queue then still stores its
// reminders under the same key, but its scheduler posts nothing.
std::unique_ptr<IMobileNotificationQueue> NotificationQueueFactory::Create()
{
    if (auto phone =
            std::dynamic_pointer_cast<AndroidNotificationScheduler>(MobileNotificationCenterProvider::Instance()))
        return std::make_unique<NotificationQueue<AndroidNotificationData>>(std::move(phone));
    return std::make_unique<NotificationQueue<DummyNotificationData>>(std::make_shared<DummyNotificationScheduler>());
}

}
