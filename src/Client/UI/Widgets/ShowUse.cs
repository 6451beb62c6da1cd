namespace Pavuro.Client.UI;

/// <summary>Shows that an object can be used.</summary>
public abstract class ShowUse : Component
{
    /// <param name="woId">The id of the object that can be used.</param>
    public abstract void CalculateUseGraphics(ShowUseOption options, int woId);

    public abstract void Hide();

    public abstract void Show();
}

/// <summary>Shows one of two objects, depending on whether the player meets the requirements.</summary>
public sealed class ShowUse3D : ShowUse
{
    const ShowUseOption UseButtonInsufficientOptions =
        ShowUseOption.GameCoinsInsufficient | ShowUseOption.LevelInsufficient | ShowUseOption.StarsInsufficient
            | ShowUseOption.TeamRestricted;

    public required SceneObject CanAfford { get; set; }

    public required SceneObject CanNotAfford { get; set; }

    public override void CalculateUseGraphics(ShowUseOption options, int woId)
    {
        bool lacksSomething = (options & UseButtonInsufficientOptions) != 0;
        CanAfford.SetActive(!lacksSomething);
        CanNotAfford.SetActive(lacksSomething);
    }

    public override void Hide() => SetActive(false);

    public override void Show() => SetActive(true);

    void SetActive(bool value)
    {
        CanAfford.SetActive(value);
        CanNotAfford.SetActive(value);
    }
}

/// <summary>The requirements for using an object, and whether the player meets them.</summary>
[Flags]
public enum ShowUseOption : short
{
    Normal = 0,
    UsingGameCoins = 1,
    GameCoinsEnough = 2,
    GameCoinsInsufficient = 4,
    UsingLevels = 8,
    LevelEnough = 16,
    LevelInsufficient = 32,
    UsingStars = 64,
    StarsEnough = 128,
    StarsInsufficient = 256,
    UsingTeam = 512,
    TeamAllowed = 1024,
    TeamRestricted = 2048,
    UsingGameRank = 4096,
    GameRankEnough = 8192,
    GameRankInsufficient = 16384,
}
