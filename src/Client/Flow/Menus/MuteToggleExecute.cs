using Pavuro.Client.Cameras;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>On means muted. Players who return after a lost connection stay muted.</summary>
public sealed class MuteToggleExecute : ToggleHandler
{
    [OutlivesSessions("The player's choice applies until the program is closed.")]
    static bool isMuted;

    public override void ExecuteToggleState(bool wanted, Action<bool> answer)
    {
        MainCameraManager.Mute = isMuted = wanted;
        answer(wanted);
    }

    /// <summary>Called when a session begins.</summary>
    internal static void Restore() => MainCameraManager.Mute = isMuted;

    protected override void OnCreate() => Get<ToggleStatHandlerBase>()!.ToggleState = isMuted;
}
