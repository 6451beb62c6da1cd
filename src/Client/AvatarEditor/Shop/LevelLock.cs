using Pavuro.Client.Progression;
using Pavuro.Client.Session;

namespace Pavuro.Client.AvatarEditor;

/// <summary>Shows the required level of an item. Hidden if the player has reached it.</summary>
public sealed class LevelLock : Component
{
    public required LevelRequirementPanel Badge { get; set; }

    public static bool IsTooHigh(int level) => QBGameControllerBase.LocalPlayer.Level < level;

    /// <returns>Whether the player's level is too low.</returns>
    public bool Show(int level)
    {
        bool isLocked = IsTooHigh(level);
        Object.SetActive(isLocked);
        if (isLocked)
            Badge.SetLevel(level);
        return isLocked;
    }
}
