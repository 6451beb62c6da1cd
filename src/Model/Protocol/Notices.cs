namespace Pavuro.Model;

/// <summary>The keys of values in notifications. Notifications that are sent are declared as records below.</summary>
public static class NotificationKey
{
    public const byte Text = 1, Lifetime = 2, Image = 3, Amount = 4, Reward = 5, Statistic = 5, Killer = 6, Victim = 7, Cause = 8,
        Actor = 9, Subject = 10, Rarity = 11, Region = 12,
        Category = 13, Slot = 14, FriendId = 15, TimeStamp = 17, ShowNow = 18, Members = 19;
}

/// <summary>Reports a kill: <see cref="NotificationType.Kill"/>.</summary>
public readonly record struct KillNotice([Key(NotificationKey.Killer)] int Killer, [Key(NotificationKey.Victim)] int Victim,
    [Key(NotificationKey.Cause)] PlayerKilledByType Cause);

/// <summary>A player has joined or left.</summary>
/// <param name="Region">A language and region such as en_US. Omitted when the player leaves.</param>
public readonly record struct PlayerNotice([Key(NotificationKey.Actor)] int Actor, [Key(NotificationKey.Region)] string? Region = null);

/// <summary>The player has gained XP: <see cref="NotificationType.XP"/>.</summary>
/// <param name="Amount">The amount without boosts.</param>
/// <param name="Members">The number of other subscribers who increased it.</param>
public readonly record struct XpNotice([Key(NotificationKey.Amount)] int Amount, [Key(NotificationKey.Members)] int Members);

/// <summary>The player's inventory has a new item: <see cref="NotificationType.OpenInventory"/>.</summary>
/// <param name="Seconds">How long the notification is shown.</param>
/// <param name="Slot">The position within its category, from 0.</param>
public readonly record struct InventoryNotice([Key(NotificationKey.Lifetime)] int Seconds, [Key(NotificationKey.Category)] int Category,
    [Key(NotificationKey.Slot)] int Slot);

/// <summary>The content of <see cref="QBGameMsgType.AvatarKilled"/>.</summary>
public readonly record struct AvatarKilled([Key(0)] int Victim, [Key(1)] int Killer, [Key(2)] PlayerKilledByType Cause);
