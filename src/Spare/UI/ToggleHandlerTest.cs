using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>A toggle without an effect, for testing.</summary>
public sealed class ToggleHandlerTest : ToggleHandler
{
    public override void ExecuteToggleState(bool wanted, Action<bool> answer)
    {
        answer(wanted);
        Log.Info($"Toggle is {wanted}");
    }
}
