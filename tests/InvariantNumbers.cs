using System.Globalization;
using System.Runtime.CompilerServices;

namespace Pavuro;

/// <summary>Writes numbers in the same way on every machine, as the game and the server do.</summary>
static class InvariantNumbers
{
    [ModuleInitializer]
    internal static void Use() => CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
}
