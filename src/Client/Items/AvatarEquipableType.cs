namespace Pavuro.Client.Items;

/// <summary>How an item is taken.</summary>
public enum AvatarEquipableType
{
    /// <summary>Held in the hand.</summary>
    Weapon = 0,

    /// <summary>Acts at once.</summary>
    Modifier = 1,
}
