/*
 * Forwards the use icon to both the joystick stack and the large button, and measures the frame
 * rate once after a delay, to lower the resolution on slow devices.
 */
using Pavuro.Client.Cameras;
using Pavuro.Client.Session;
using Pavuro.Client.UI;

namespace Pavuro.Client.TouchControls;

/// <summary>All touch controls.</summary>
public sealed class PlayModeControlsBase : Component
{
    const int MsBeforeSpeedTest = 5000;

    /// <summary>Below this frame rate, the world is rendered at a lower resolution.</summary>
    const float LowFps = 25;

    WaitForTicks? speedTest;

    public required JoystickControllerStack JoystickControllerStack { get; set; }

    public SceneObject? UseButtonLarge { get; set; }

    public void ShowEUseIcon(ShowUseOption option)
    {
        JoystickControllerStack.ShowEUseIcon(option);
        UseButtonLarge.OrNull()?.SetActive(true);
    }

    public void HideEUseIcon()
    {
        JoystickControllerStack.HideEUseIcon();
        UseButtonLarge.OrNull()?.SetActive(false);
    }

    /// <summary>
    /// Enabling the controls again doesn't restart a wait that has already begun.
    /// </summary>
    protected override void OnEnable() => speedTest ??= new(MsBeforeSpeedTest);

    protected override void Update()
    {
        if (speedTest is not { TimeIsUp: true })
            return;
        // A wait of int.MaxValue ms lasts over 24 days, so the test doesn't repeat in practice.
        speedTest = new(int.MaxValue);
        if (FpsCounter.Fps < LowFps)
            MainCameraManager.Instance.OrNull()?.EnableScreenOptimizer();
    }
}
