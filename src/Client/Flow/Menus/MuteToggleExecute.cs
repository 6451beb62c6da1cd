using Pavuro.Client.Cameras;
using Pavuro.Client.UI;

namespace Pavuro.Client.Flow;

/// <summary>On means muted.</summary>
public sealed class MuteToggleExecute : ToggleHandler
{
    public override void ExecuteToggleState(bool wanted, Action<bool> answer)
    {
        MainCameraManager.Mute = wanted;
        answer(wanted);
    }
}
