namespace Pavuro.Client.RoleScreens;

/// <summary>Found above all screens of play mode: shows how to get a tier that the player doesn't have.</summary>
public interface ITierOffers
{
    void Show(GamePassTier tier);

    /// <summary>Shows everything that a tier has unlocked.</summary>
    /// <param name="isLent">Whether the player only has it until they respawn.</param>
    void ShowReward(GamePassTier tier, bool isLent);
}
