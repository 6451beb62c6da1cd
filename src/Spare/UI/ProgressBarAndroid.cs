using Pavuro.Client.UI;

namespace Pavuro.Spare;

/// <summary>A <see cref="ProgressBar"/> with the name that some screens use.</summary>
public sealed class ProgressBarAndroid : ProgressBar;
