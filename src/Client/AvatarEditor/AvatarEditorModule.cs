using Pavuro.Client.Session;

namespace Pavuro.Client.AvatarEditor;

/// <summary>The screens on which players edit and dress their avatars, and buy and sell avatars.</summary>
public sealed class AvatarEditorModule : GameModule;
