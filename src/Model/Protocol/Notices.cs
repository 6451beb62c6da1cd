namespace Pavuro.Model;

/// <summary>The keys of what notices tell. Those that travel are records, which stand below.</summary>
public static class NotificationKey
{
    public const byte Text = 1, Lifetime = 2, Image = 3, Amount = 4, Reward = 5, Statistic = 5, Killer = 6, Victim = 7, Cause = 8,
        Actor = 9, Subject = 10, Rarity = 11, Region = 12,
        Category = 13, Slot = 14, FriendId = 15, TimeStamp = 17, ShowNow = 18, Members = 19;
}

/// <summary>Who has killed whom: <see cref="NotificationType.Kill"/>.</summary>
public readonly record struct KillNotice([Key(NotificationKey.Killer)] int Killer, [Key(NotificationKey.Victim)] int Victim,
    [Key(NotificationKey.Cause)] PlayerKilledByType Cause);

/// <summary>Somebody has come or gone.</summary>
/// <param name="Region">A language and region such as en_US; left out when he goes.</param>
public readonly record struct PlayerNotice([Key(NotificationKey.Actor)] int Actor, [Key(NotificationKey.Region)] string? Region = null);

/// <summary>The player has gained experience: <see cref="NotificationType.XP"/>.</summary>
/// <param name="Amount">Without what it was raised by.</param>
/// <param name="Members">The subscribers who were there to raise it.</param>
public readonly record struct XpNotice([Key(NotificationKey.Amount)] int Amount, [Key(NotificationKey.Members)] int Members);

/// <summary>Something new lies in the player's inventory: <see cref="NotificationType.OpenInventory"/>.</summary>
/// <param name="Seconds">For which he is invited to look.</param>
/// <param name="Slot">The place within its category, from 0.</param>
public readonly record struct InventoryNotice([Key(NotificationKey.Lifetime)] int Seconds, [Key(NotificationKey.Category)] int Category,
    [Key(NotificationKey.Slot)] int Slot);

/// <summary>What <see cref="QBGameMsgType.AvatarKilled"/> tells.</summary>
public readonly record struct AvatarKilled([Key(0)] int Victim, [Key(1)] int Killer, [Key(2)] PlayerKilledByType Cause);
