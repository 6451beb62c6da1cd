using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.Progression;

/// <summary>Something takes a higher level than the player has: shows both.</summary>
public sealed class LevelErrorPopup : Component
{
    Action? resultCallback;

    // The template names these.

    public LevelRequirementPanel? Required { get; set; }

    public LevelRequirementPanel? Own { get; set; }

    /// <param name="whenRead">Called once the popup is gone.</param>
    public void Initialize(Action? whenRead, int requiredLevel)
    {
        resultCallback = whenRead;
        Required!.SetLevel(requiredLevel);
        Own!.SetLevel(QBGameControllerBase.LocalPlayer.Level);
    }

    public void OnButtonPressed()
    {
        FindAbove<IUIStack>()?.Close(Object);
        resultCallback?.Invoke();
    }
}
