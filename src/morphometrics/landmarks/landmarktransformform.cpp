#include "morphometrics/landmarks/landmarktransformform.h"

namespace morphometrics {

TlandtransForm::TlandtransForm() : LandmarkEditWindow("Transform landmarks") {
    // The fixed angles count clockwise, the typed one counterclockwise.
    rotation = radios<std::optional<double>>(
        "Rotation (degrees)",
        {{"0", 0}, {"-90", 90}, {"90", -90}, {"180", 180}, {"Arbitrary", std::nullopt}});
    rotEdit = field("Angle", "0", {[this] { rotval(); }}).enabledWhen(rotation->is(std::nullopt));
    using enum LandmarkFlip;
    flip =
        radios<LandmarkFlip>("Flip", {{"None", None}, {"Top-bottom", TopBottom}, {"Left-right", LeftRight}});
}

double TlandtransForm::rotval() const {
    const QString text = rotEdit->text().trimmed();
    if (text.isEmpty() || text == "-") return 0;
    if (const auto angle = readNumber(text)) return *angle;
    throw Refusal{"Invalid numerical value"};
}

EditResult TlandtransForm::edited(const Sheet &sheet, const Tmyarray &selected) const {
    const std::optional<double> fixed = rotation->value();
    return turnedLandmarks(sheet, selected, fixed ? *fixed : rotval(), flip->value());
}

} // namespace morphometrics
