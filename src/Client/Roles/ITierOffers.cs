namespace Pavuro.Client.Roles;

/// <summary>Found above all screens of play: tells what a tier takes that the player hasn't got, and gets it for him.</summary>
public interface ITierOffers
{
    void Show(GamePassTier tier);

    /// <summary>Shows all that a tier brings to who has it.</summary>
    /// <param name="isLent">Only until he respawns.</param>
    void ShowReward(GamePassTier tier, bool isLent);
}
