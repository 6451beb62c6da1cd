using Pavuro.Client.Session;
using Pavuro.Foundation;

namespace Pavuro.Client.Hints;

/// <summary>Names the level from which on others can play his world, where that isn't the first.</summary>
public sealed class FirstTimeSystemGetPublishLevelRequired : Component
{
    /// <summary>The template names it. What it says is for everybody.</summary>
    public required Text LevelRequired { get; set; }

    /// <summary>What stands there instead for who may have to wait, with the level in the place of {0}.</summary>
    public string Later { get; set; } = "{0}";

    protected override void Start()
    {
        if (QBGameControllerBase.Game.PublishLevel is > 1 and int level)
            LevelRequired.Value = TM.GetTextWithValues(Later, level);
    }
}
