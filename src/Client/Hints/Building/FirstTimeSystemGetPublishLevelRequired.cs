using Pavuro.Client.Session;
using Pavuro.Foundation;

namespace Pavuro.Client.Hints;

/// <summary>Shows the level that players need to publish their world, unless it is the first one.</summary>
public sealed class FirstTimeSystemGetPublishLevelRequired : Component
{
    /// <summary>Contains the text for all players. Set by the template.</summary>
    public required Text LevelRequired { get; set; }

    /// <summary>The text for players who may have to level up first. {0} is the level.</summary>
    public string Later { get; set; } = "{0}";

    protected override void Start()
    {
        if (QBGameControllerBase.Game.PublishLevel is > 1 and int level)
            LevelRequired.Value = TM.GetTextWithValues(Later, level);
    }
}
