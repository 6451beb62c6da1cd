using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>Switches nothing.</summary>
public sealed class ToggleHandlerTest : ToggleHandler
{
    public override void ExecuteToggleState(bool wanted, Action<bool> answer)
    {
        answer(wanted);
        Log.Info($"Toggle is {wanted}");
    }
}
