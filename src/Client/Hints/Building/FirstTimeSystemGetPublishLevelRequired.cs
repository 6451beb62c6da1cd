using Pavuro.Client.Session;

namespace Pavuro.Client.Hints;

/// <summary>Names the level from which on others can play his world, in the place of {0}.</summary>
public sealed class FirstTimeSystemGetPublishLevelRequired : Component
{
    /// <summary>The template names it.</summary>
    public Text? LevelRequired { get; set; }

    protected override void Start() => LevelRequired!.Value = string.Format(LevelRequired.Value, QBGameControllerBase.Game.PublishLevel);
}
