using System.Numerics;
using System.Text.Json.Serialization;
using Velmora.Stage;
using Velmora.UI.Game.Screens;

namespace Velmora.Scenario.Modules;

public sealed partial class UIModule
{
    public sealed class PermanentState : SceneStateManager.ModuleState
    {
        /// <summary>As the script names the speaker; empty for narration.</summary>
        public string? speaker;

        public string? text;
        public string? characterId;

        /// <summary>The side of the balloon.</summary>
        public string? position;

        public bool textHidden = true;
        public bool uiHidden;

        /// <summary>The buttons were hidden or asked for since the text box last came or went, so they do not go by that.</summary>
        public bool hasUILastWord;

        /// <summary>A fade has left the screen dark. A stage that is cleared stays so.</summary>
        public bool isDark;

        [JsonIgnore]
        public (bool Text, bool UI, bool HasUILastWord) Hidden => (textHidden, uiHidden, hasUILastWord);

        public string GetKey() => "ui";
    }

    public sealed class ImmediateState : SceneStateManager.ModuleState
    {
        /// <summary>The line is typed from its first letter on.</summary>
        public bool restartText;

        public Popup? popup;
        public FadeScreenUI.FadeType? fade;
        public bool flash;

        /// <summary>Red, green and blue.</summary>
        public Vector3 flashColor = Vector3.One;

        public Quake? quake;
        public bool showLoading;
        public bool hideLoading;

        /// <summary>What was hidden when the step began.</summary>
        [JsonIgnore]
        public (bool Text, bool UI, bool HasUILastWord)? hiddenBefore;

        /// <summary>Whether the screen was dark when the step began.</summary>
        [JsonIgnore]
        public bool? wasDark;

        public string GetKey() => "ui";

        public sealed class Popup
        {
            public string? title;
            public string? content;
        }

        public sealed class Quake
        {
            public CameraManager.Orientation orientation = CameraManager.Orientation.HORIZONTAL;
            public float time = 0.3f;
            public float amount = 0.3f;
        }
    }
}
